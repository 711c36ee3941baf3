import { useCallback, useEffect } from 'react';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchToolGroups } from '#pages/core/store/slices/sub-agent-slice.ts';

/** The tools of the service, group by group. They are loaded with the page; where that failed, once more here. */
export function useToolGroups() {
  const groups = useAppSelector(({ subAgent }) => subAgent.buildInToolGroups);
  const isLoading = useAppSelector(({ subAgent }) => subAgent.loading.toolGroups);
  const hasFailed = useAppSelector(({ subAgent }) => subAgent.error.toolGroups !== undefined);
  const dispatch = useAppDispatch();
  const reload = useCallback(() => void dispatch(fetchToolGroups({})), [dispatch]);
  const hasNone = groups.length === 0;
  useEffect(() => {
    if (hasNone) reload();
  }, [hasNone, reload]);
  return { groups, isLoading, hasFailed, reload };
}
