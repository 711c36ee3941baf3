import type { NavigateFunction } from 'react-router';
import { appStore } from '#pages/core/store/app-store.ts';
import { applyFamilySessionAction, type FamilySessionAction } from '../history/family-sessions.ts';
import { selectOpenRoot } from './task-families.ts';

interface SessionChange {
  readonly taskId: number;
  readonly sessionId: number;
  readonly action: FamilySessionAction;
}

/**
 * Selects, adds or removes a session, and leads a user who still has the task open to the session that shows now.
 * Answers whether it is done; if not, the user has been told why.
 */
export async function changeSession(
  { taskId, sessionId, action }: SessionChange,
  navigate: NavigateFunction,
): Promise<boolean> {
  const request = { parent_chat_id: taskId, session_chat_id: sessionId, action_type: action };
  const change = await applyFamilySessionAction(request);
  const isStillHere = selectOpenRoot(appStore.getState()) === taskId;
  if (change?.needSelectChatId && isStillHere) await navigate(`/chat?id=${change.needSelectChatId}`);
  return change !== undefined;
}
