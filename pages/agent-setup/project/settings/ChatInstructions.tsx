import { t } from '#pages/base/translate.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { Input } from '#pages/ui/fields/Input.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import styles from './Instructions.module.css';

/** The instructions with which a chat began. They can't be changed any more. */
export function ChatInstructions({ chatId }: { readonly chatId: number }) {
  const instructions = useLoaded(
    async (quietly) => {
      const answer = await chatApi.getChatDetail({ chat_id: chatId, size: 1, desc: true }, quietly);
      const { instructions_id, instructions_text } = answer.chat ?? {};
      return instructions_text || !instructions_id
        ? { ...answer, instructions_text }
        : chatApi.getInstructionsText({ instructions_id }, quietly);
    },
    [chatId],
  );
  if (instructions.state !== 'ready') {
    // While the first message is on its way, the service has no such chat yet.
    const hasFailed = instructions.state === 'failed' && chatId > 0;
    return hasFailed ? <LoadFailure onRetry={instructions.reload} /> : <LateLoader />;
  }
  const text = instructions.data.instructions_text;
  return (
    <div className={styles.instructions}>
      <p className={styles.text}>{t(text ? 'instructions_fixed' : 'instructions_none')}</p>
      {text && <Input.TextArea aria-label={t('tab_instructions')} className={styles.field} readOnly value={text} />}
    </div>
  );
}
