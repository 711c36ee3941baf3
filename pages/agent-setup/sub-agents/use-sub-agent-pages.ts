import { useMemo, useRef, useState } from 'react';
import type { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { selectCurrentWorkspace } from '#pages/core/store/current-workspace.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchSubAgentList } from '#pages/core/store/slices/sub-agent-slice.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { useLoadAtEnd } from '#pages/ui/scrolling/use-load-at-end.ts';
import { subAgentPage } from './sub-agent-page.ts';

/** The sub-agents of one kind. What is known of them shows at once, while the list is read anew. */
export function useSubAgentPages(type: SubAgentType) {
  const dispatch = useAppDispatch();
  const subAgents = useAppSelector(({ subAgent }) => subAgent.subAgents[type]);
  const { nextPageIndexId: next } = useAppSelector(({ subAgent }) => subAgent.pagination[type]);
  const workspaceId = useAppSelector((state) => selectCurrentWorkspace(state)?.workspace_id);
  const page = useMemo(() => subAgentPage(type, workspaceId), [type, workspaceId]);
  const first = useLoaded(() => dispatch(fetchSubAgentList(page)).unwrap(), [dispatch, page]);
  const comingPage = useRef<string>(undefined);
  const [isComing, setIsComing] = useState(false);

  const loadMore = async () => {
    if (!next || comingPage.current === next) return;
    comingPage.current = next;
    setIsComing(true);
    await dispatch(fetchSubAgentList({ ...page, next_page_index_id: next }));
    // The list of another workspace may have begun to load its own.
    if (comingPage.current !== next) return;
    comingPage.current = undefined;
    setIsComing(false);
  };
  const end = useLoadAtEnd({
    hasMore: first.state === 'ready' && Boolean(next),
    page: next,
    loadMore: () => void loadMore(),
  });
  return { subAgents, state: isComing ? 'loading' : first.state, reload: first.reload, end };
}
