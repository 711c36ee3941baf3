import type { ChatMessage } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { type DialogRequests, untilClosed } from '#pages/core/store/dialogs.ts';
import { toast } from '#pages/core/toast.ts';
import { writeInComposer } from '#pages/chat/drafts/composer-box.ts';
import { editMessage, revertToMessage } from '#pages/chat/history/rollback-history.ts';

/** The element that had the keys goes with the change: a user who types on writes the next message. */
async function ask(question: DialogRequests['confirm']): Promise<void> {
  let isDone = false;
  const act = async () => (isDone = await question.act());
  await untilClosed('confirm', { ...question, isMild: true, act });
  if (isDone) writeInComposer();
}

/** Sends a message anew with another text, if the user agrees to lose what came after it. */
export function askToEdit(message: ChatMessage, text: string, onSent: () => void): void {
  if (!text) {
    toast.error(t('please_enter_message_content'));
    return;
  }
  const act = async () => {
    const isSent = await editMessage(message, text);
    if (isSent) onSent();
    return isSent;
  };
  const question = `${t('edit_message_confirm_description')}\n${t('edit_message_warning')}`;
  void ask({ title: t('edit_message'), text: question, button: t('confirm_edit'), act });
}

/** Takes a message back with all that came of it, if the user agrees. */
export function askToRevert(message: ChatMessage): void {
  const act = () => revertToMessage(message);
  const question = `${t('revert_message_description')}\n${t('revert_message_warning')}`;
  void ask({ title: t('revert_message'), text: question, button: t('confirm_revert'), act });
}
