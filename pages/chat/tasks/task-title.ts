import { ChatStatus, type ServiceChat } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import type { HistoryState } from '../history/history-slice.ts';

/** What a task is called in a list; it gets its title a moment after its first message. */
export function titleOfTask(chat: Pick<ServiceChat, 'chat_id' | 'chat_title' | 'chat_status'>): string {
  const nameless = chat.chat_status === ChatStatus.Generating ? t('new_task') : t('task_with_id', chat.chat_id);
  return chat.chat_title || nameless;
}

/** What a chat is called outside its task. The run of a scheduled task goes by the task's name: its own is only a time. */
export function nameOfChat(
  chat: Partial<ServiceChat> | undefined,
  { chatHistoryMap: chats }: Pick<HistoryState, 'chatHistoryMap'>,
): string | undefined {
  return (chat?.is_cron_chat && chats[chat.parent_chat_id ?? 0]?.chat_title) || chat?.chat_title;
}
