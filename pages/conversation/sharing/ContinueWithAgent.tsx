import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ContinueWithAgentIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { continueWithAgent } from './continue-with-agent.ts';
import styles from './ContinueWithAgent.module.css';

/** Stands under the last answer of a quick chat: an agent may go on from there. */
export default function ContinueWithAgent({ chatId }: { readonly chatId: number }) {
  const chat = useAppSelector(({ history }) => history.chatHistoryMap[chatId]);
  if (chat?.chat_status !== ChatStatus.Finished || chat.is_remix) return null;
  return (
    <Button
      type="button"
      variant="black"
      className={styles.button}
      loading={chat.isContinueLoading}
      onClick={() => void continueWithAgent(chatId)}
    >
      {!chat.isContinueLoading && <ContinueWithAgentIcon />}
      {t('continue_with_agent')}
    </Button>
  );
}
