import { useEffect } from 'react';
import { AWAITING_CHAT_STATUSES } from '#pages/core/chat-constants.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { setWaitingChats } from '#pages/core/waiting-chats.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';

/**
 * The shell finds this tab by the first chat of the task that it shows, and by none on a page without a task. The tab is
 * marked while the task waits for an answer.
 */
export function useTabIdentity(): void {
  const root = useAppSelector(selectOpenRoot);
  // A message that is on its way has no chat yet.
  const parentChatId = root && root > 0 ? root : null;
  useEffect(() => {
    tabAPI.setParentChatId(parentChatId).catch((error: unknown) => console.error('Error setting parentChatId:', error));
  }, [parentChatId]);

  const isAwaiting = useAppSelector(({ history }) =>
    AWAITING_CHAT_STATUSES.includes(history.chatHistoryMap[history.currentChatId ?? 0]?.chat_status),
  );
  useEffect(() => {
    setWaitingChats('answer', isAwaiting && parentChatId ? [parentChatId] : []);
  }, [isAwaiting, parentChatId]);
}
