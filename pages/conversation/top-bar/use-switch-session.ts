import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { FamilySession } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { keepEarlyKeys } from '#pages/chat/drafts/early-keys.ts';
import { mayLeaveBrowser } from '#pages/chat/events/browser-takeover.ts';
import { applyFamilySessionAction, FamilySessionAction } from '#pages/chat/history/family-sessions.ts';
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
    const earlyKeys = keepEarlyKeys(String(sessionId));
    const request = { parent_chat_id: taskId, session_chat_id: sessionId, action_type: action };
    const change = await applyFamilySessionAction(request);
    const isStillHere = selectOpenRoot(appStore.getState()) === taskId;
    if (change?.needSelectChatId && isStillHere) {
      earlyKeys.giveTo(String(sessionId));
      await navigate(`/chat?id=${change.needSelectChatId}`);
      earlyKeys.bringAlong();
    } else earlyKeys.stop();
    setSwitchingTo(undefined);
  };
  return { switchSession: (session: FamilySession) => void switchSession(session), switchingTo };
}
