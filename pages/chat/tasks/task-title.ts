import { ChatStatus, type ServiceChat } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';

/** What a task is called in a list; it gets its title a moment after its first message. */
export function titleOfTask(chat: Pick<ServiceChat, 'chat_id' | 'chat_title' | 'chat_status'>): string {
  const nameless = chat.chat_status === ChatStatus.Generating ? t('new_task') : t('task_with_id', chat.chat_id);
  return chat.chat_title || nameless;
}
