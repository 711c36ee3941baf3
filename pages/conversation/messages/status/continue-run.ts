import { ChatStatus } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';

/** Has the agent try again what has failed. */
export async function continueRun(chat_id: number, language: string): Promise<void> {
  if (!(await done(chatApi.continueRunAgent({ chat_id }), () => tIn(language, 'continue_chat_failed')))) return;
  appStore.dispatch(historyActions.updateChatStatus({ chat_id, status: ChatStatus.Generating }));
  toast.success(tIn(language, 'continue_chat_success'));
}
