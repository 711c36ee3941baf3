import { useState } from 'react';
import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { received } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { MAX_CHAT_SESSION_COUNT } from '#pages/core/chat-constants.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import { keepEarlyKeys } from '../drafts/early-keys.ts';
import { mayLeaveBrowser } from '../events/browser-takeover.ts';
import { applyFamilySessionAction, FamilySessionAction } from '../history/family-sessions.ts';
import { selectOpenRoot } from './task-families.ts';

/** Goes on with the open task in a fresh chat beside it. */
export function useNewSession() {
  const navigate = useNavigate();
  const [isCreating, setIsCreating] = useState(false);

  const createSession = async () => {
    const taskId = selectOpenRoot(appStore.getState());
    if (!taskId || isCreating || !(await mayLeaveBrowser())) return;
    setIsCreating(true);
    // Without a new chat they belong to this one.
    const earlyKeys = keepEarlyKeys(String(appStore.getState().history.currentChatId));
    const sessionId = await addSession(taskId);
    setIsCreating(false);
    if (sessionId) earlyKeys.giveTo(String(sessionId));
    const isStillHere = selectOpenRoot(appStore.getState()) === taskId;
    if (sessionId && isStillHere) {
      await navigate(`/chat?id=${sessionId}`);
      earlyKeys.bringAlong();
    } else earlyKeys.stop();
  };
  return { createSession, isCreating };
}

/** The chat to open; nothing when there is none, which the user has been told. */
async function addSession(parent_chat_id: number): Promise<number | undefined> {
  const { history, mcp } = appStore.getState();
  if (history.currentChatTabList.length >= MAX_CHAT_SESSION_COUNT) {
    toast.error(t('reach_max_chat_session_count'));
    return undefined;
  }
  const request = { parent_chat_id, chat_type: history.chatType, selected_mcp_tools: mcp.selectedMcps };
  const chat = await received(chatApi.newSession(request), 'chat', 'create_new_session_failed');
  if (!chat) return undefined;
  const change = await applyFamilySessionAction({
    parent_chat_id,
    session_chat_id: chat.chat_id,
    action_type: FamilySessionAction.Create,
  });
  return change?.needSelectChatId;
}
