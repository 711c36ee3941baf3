import { useNavigate } from 'react-router';
import type { PageRoute } from '#contract/routes.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';

export const SCHEDULES_PATH: PageRoute = '/schedule';

/** Opens the page of all scheduled tasks. */
export function useOpenSchedules(): () => Promise<boolean> {
  const navigate = useNavigate();
  return () => openPage(SCHEDULES_PATH, navigate);
}
