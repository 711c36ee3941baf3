import { useEffect } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';

/** The shell finds this tab by the first chat of the task that it shows, and by none on a page without a task. */
export function useTabIdentity(): void {
  const root = useAppSelector(selectOpenRoot);
  // A message that is on its way has no chat yet.
  const parentChatId = root && root > 0 ? root : null;
  useEffect(() => {
    tabAPI.setParentChatId(parentChatId).catch((error: unknown) => console.error('Error setting parentChatId:', error));
  }, [parentChatId]);
}
