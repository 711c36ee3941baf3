import { t } from '#pages/base/translate.ts';
import { handleTakeOverBrowser, isBrowserTakenOver } from '#pages/chat/events/browser-takeover.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';
import styles from './BrowserToolbar.module.css';

/** In the narrow layout the panel hides the chat, and with it the button that gives the browser back. */
export function EndTakeoverButton() {
  const dispatch = useAppDispatch();
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const isTakenOver = useAppSelector(isBrowserTakenOver);
  const isNarrow = useNarrowWindow();
  if (!isNarrow || !isTakenOver || !chatId) return null;
  const giveBack = () => void dispatch(handleTakeOverBrowser({ chat_id: chatId, isTakeOver: false }));
  return (
    <div className={styles.tasks}>
      <button type="button" className={styles.task} onClick={giveBack}>
        {t('end_take_over')}
      </button>
    </div>
  );
}
