import { tIn } from '#pages/base/translate.ts';
import { noteRunBegun } from '#pages/chat/history/keep-pushed.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';

/** Has the agent try again what has failed. */
export async function continueRun(chat_id: number, language: string): Promise<void> {
  const { history: asked } = appStore.getState();
  if (!(await done(chatApi.continueRunAgent({ chat_id }), () => tIn(language, 'continue_chat_failed')))) return;
  noteRunBegun(chat_id, asked);
  toast.success(tIn(language, 'continue_chat_success'));
}
