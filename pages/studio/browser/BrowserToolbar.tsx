import clsx from 'clsx';
import { useState, type ReactNode } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { urlUtils } from '#pages/base/addresses/url-utils.ts';
import { pauseRun } from '#pages/chat/sending/stop-run.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import { SiteIcon } from '#pages/content/steps/SiteIcon.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { NavigateBackIcon, ReloadIcon } from '#pages/icons/navigation-icons.tsx';
import { isPaused } from '#pages/tools/browser/user-control.ts';
import { IconButton, type IconButtonProps } from '#pages/ui/buttons/IconButton.tsx';
import styles from './BrowserToolbar.module.css';
import { EndTakeoverButton } from './EndTakeoverButton.tsx';

const openChat = ({ history }: AppState) => history.chatHistoryMap[history.currentChatId ?? 0];

/** With it the user holds the agent, and moves in its browser while the agent stands still. */
export function BrowserToolbar() {
  const isWorking = useAppSelector((state) => openChat(state)?.chat_status === ChatStatus.Generating);
  const isHeld = useAppSelector((state) => isPaused(openChat(state)));
  const { url, canGoBack, canGoForward } = useAppSelector(({ browser }) => browser.viewState);
  const site = url === 'about:blank' ? '' : urlUtils.getOriginFromUrl(url);
  return (
    <div className={styles.bar}>
      {(isWorking || isHeld) && <TaskButtons isHeld={isHeld} />}
      <EndTakeoverButton />
      {site && (
        <span className={styles.site}>
          <SiteIcon address={url} className={styles.icon} />
          <span className={styles.name}>{site}</span>
        </span>
      )}
      <div className={styles.moves}>
        <MoveButton tip={t('browser_go_back')} disabled={isWorking || !canGoBack} act={() => browserAPI.goBack()}>
          <NavigateBackIcon />
        </MoveButton>
        <MoveButton
          tip={t('browser_go_forward')}
          disabled={isWorking || !canGoForward}
          act={() => browserAPI.goForward()}
        >
          <NavigateBackIcon className={styles.turned} />
        </MoveButton>
        <MoveButton tip={t('refresh')} disabled={isWorking} act={() => browserAPI.reload()}>
          <ReloadIcon />
        </MoveButton>
      </div>
    </div>
  );
}

interface MoveButtonProps extends Required<Pick<IconButtonProps, 'tip' | 'disabled' | 'children'>> {
  readonly act: () => Promise<unknown>;
}

function MoveButton({ act, ...button }: MoveButtonProps) {
  const move = () => void act().catch((error: unknown) => console.error('[BrowserToolbar] Failed to move:', error));
  return <IconButton {...button} onClick={move} />;
}

function TaskButtons({ isHeld }: { readonly isHeld: boolean }) {
  const chat_id = useAppSelector(({ history }) => history.currentChatId) ?? undefined;
  const { sendMessage, stopRun } = useChatSocket({ autoConnect: false });
  const [isBusy, setIsBusy] = useState(false);
  const act = async (request: () => Promise<void>) => {
    if (isBusy) return;
    setIsBusy(true);
    await request().catch((error: unknown) => console.error('[BrowserToolbar] Failed:', error));
    setIsBusy(false);
  };
  // What waits in the composer belongs to another message.
  const goOn = () => sendMessage(t('please_continue_the_task'), { chat_id, attachments: [] });
  const button = (name: string, request: () => Promise<void>): ReactNode => (
    <button
      type="button"
      aria-disabled={isBusy}
      className={clsx(styles.task, isBusy && styles.busy)}
      onClick={() => void act(request)}
    >
      {name}
    </button>
  );
  return (
    <div className={styles.tasks}>
      {isHeld ? button(t('browser_task_continue'), goOn) : button(t('browser_task_pause'), pauseRun)}
      {button(t('browser_task_terminate'), stopRun)}
    </div>
  );
}
