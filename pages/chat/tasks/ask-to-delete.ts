import type { NavigateFunction } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import type { ChatRecord } from '../history/history-slice.ts';
import { deleteTask } from './delete-task.ts';

interface Deletion {
  readonly task: Pick<ChatRecord, 'chat_id' | 'is_cron_chat'>;
  readonly title: string;
  readonly navigate: NavigateFunction;
  readonly onDeleted?: () => void;
}

/** Deletes a task after the user has read which one it is. */
export function askToDeleteTask({ task, title, navigate, onDeleted }: Deletion): void {
  openDialog('confirm', {
    title: t('delete_task_title', title),
    text: t(task.is_cron_chat ? 'scheduled_delete_des' : 'delete_chat_desc'),
    button: t('confirm_delete'),
    act: async () => {
      const isDeleted = await deleteTask(task.chat_id, navigate);
      if (isDeleted) onDeleted?.();
      return isDeleted;
    },
  });
}
