import { useCallback } from 'react';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { markChatAsRead } from '#pages/chat/history/read-marks.ts';
import { useOpenTask } from '#pages/chat/tasks/open-task.ts';

/** What a click on a task in a list does: opens it, and with that it is read. */
export function usePickTask(): (task: ChatRecord) => void {
  const dispatch = useAppDispatch();
  const openTask = useOpenTask();
  return useCallback(
    (task) => {
      void openTask(task);
      dispatch(markChatAsRead(task.chat_id));
    },
    [dispatch, openTask],
  );
}
