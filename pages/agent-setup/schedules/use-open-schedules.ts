import { useNavigate } from 'react-router';
import type { PageRoute } from '#contract/routes.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';

export const SCHEDULES_PATH: PageRoute = '/schedule';

/** Opens the page of all scheduled tasks. */
export function useOpenSchedules(): () => Promise<void> {
  const navigate = useNavigate();
  return async () => {
    if (await openPage(SCHEDULES_PATH, navigate)) appStore.dispatch(leaveTask());
  };
}
