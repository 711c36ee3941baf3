import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { FamilySession } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { mayLeaveBrowser } from '#pages/chat/events/browser-takeover.ts';
import { FamilySessionAction } from '#pages/chat/history/family-sessions.ts';
import { changeSession } from '#pages/chat/tasks/change-session.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';
import { isScheduledTask } from './shown-sessions.ts';

/** Opens another session of the task. `switchingTo` is the one on its way: its tab answers the click at once. */
export function useSwitchSession() {
  const navigate = useNavigate();
  const [switchingTo, setSwitchingTo] = useState<number>();

  const switchSession = async ({ chat_id: sessionId }: FamilySession) => {
    const state = appStore.getState();
    const taskId = selectOpenRoot(state);
    if (!taskId || switchingTo || sessionId === state.history.currentChatId) return;
    if (!(await mayLeaveBrowser())) return;
    const action = isScheduledTask(state) ? FamilySessionAction.CronJobSelect : FamilySessionAction.Select;
    setSwitchingTo(sessionId);
    await changeSession({ taskId, sessionId, action }, navigate);
    setSwitchingTo(undefined);
  };
  return { switchSession: (session: FamilySession) => void switchSession(session), switchingTo };
}
