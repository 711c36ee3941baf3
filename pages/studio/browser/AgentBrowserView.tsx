import { useEffect, useRef } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ToolBrowserIcon } from '#pages/icons/tool-kind-icons.tsx';
import { openBrowser } from '#pages/tools/browser/chat-browser.ts';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import styles from './AgentBrowserView.module.css';
import { BrowserToolbar } from './BrowserToolbar.tsx';
import { useBrowserPlace } from './use-browser-place.ts';

/** The agent's browser. The shell draws it; here are its bar, and the place over which it lies. */
export default function AgentBrowserView({ isVisible }: PanelTabProps) {
  const place = useRef<HTMLDivElement>(null);
  const isReady = useAppSelector(({ browser }) => browser.isBrowserViewReady);
  const isHeldHere = useAppSelector(({ browser }) => browser.isHeldHere);
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  useEffect(() => {
    if (chatId) openBrowser(chatId);
  }, [chatId]);
  useBrowserPlace(place, isVisible);
  const isCovered = usePageCovered();
  useWorkingMark(isVisible && isReady && !isCovered);
  return (
    <div className={styles.browser}>
      <BrowserToolbar />
      <div ref={place} className={styles.place}>
        {!isReady && (
          <output className={styles.waiting}>
            <span>{t(isHeldHere ? 'browser_action_tooltip_start' : 'browser_in_other_tab')}</span>
            <ToolBrowserIcon />
          </output>
        )}
      </div>
    </div>
  );
}

/**
 * What lies over the page while the agent works on it. It goes when the agent stops or nobody looks, and its pointer goes
 * with each new page.
 */
function useWorkingMark(isOnScreen: boolean): void {
  const isWorking = useAppSelector(
    ({ history }) => history.chatHistoryMap[history.currentChatId ?? 0]?.chat_status === ChatStatus.Generating,
  );
  const isLoading = useAppSelector(({ browser }) => browser.viewState.isLoading);
  const showOverlay = isOnScreen && isWorking;
  useEffect(() => {
    if (showOverlay && isLoading) return;
    browserAPI.overlayShowFeedback({ showOverlay, params: null }).catch(() => {});
  }, [showOverlay, isLoading]);
}
