import { useState } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { pauseRun } from '#pages/chat/sending/stop-run.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import type { UserStepProps } from '#pages/content/chat-surroundings.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './BrowserAgentSensitiveScene.module.css';

/**
 * The agent's browser has come to something that only the user may do, such as a sign-in. It stands there as long as the
 * agent waits for it.
 */
export function BrowserAgentSensitiveScene({ msgId, children }: UserStepProps) {
  const chat_id = useAppSelector(({ history }) => history.currentChatId) ?? undefined;
  const language = useAppSelector(({ history }) => history.language);
  const isAwaited = useAppSelector(
    ({ history }) =>
      history.chatHistoryMap[history.currentChatId ?? 0]?.chat_status === ChatStatus.WaitInput &&
      history.chatMessageHistory.at(-1)?.msg_id === msgId,
  );
  const { sendMessage } = useChatSocket({ autoConnect: false });
  const [isBusy, setIsBusy] = useState(false);
  if (!isAwaited) return null;

  const act = async (failure: string, request: () => Promise<void>) => {
    if (isBusy) return;
    setIsBusy(true);
    await request().catch((error: unknown) => console.error(`[BrowserAgentSensitiveScene] ${failure}:`, error));
    setIsBusy(false);
  };
  // What waits in the composer belongs to another message.
  const goOn = () => sendMessage(tIn(language, 'please_continue_the_task'), { chat_id, attachments: [] });
  return (
    <section className={styles.step}>
      {children}
      <div className={styles.answers}>
        <Button variant="white" disabled={isBusy} onClick={() => void act('Failed to stop the task', pauseRun)}>
          {tIn(language, 'general_cancel')}
        </Button>
        <Button variant="black" disabled={isBusy} onClick={() => void act('Failed to continue the task', goOn)}>
          {tIn(language, 'browser_intercept_btn_completed')}
        </Button>
      </div>
    </section>
  );
}
