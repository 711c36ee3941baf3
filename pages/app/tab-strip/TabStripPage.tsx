import { useEffect, useRef, useState } from 'react';
import { MAX_TABS, type TabState } from '#contract/bridge/tabs.ts';
import { t } from '#pages/base/translate.ts';
import { isMac, TITLE_BAR_HEIGHT, titleBarControlWidth } from '#pages/core/platform.ts';
import { useWaitingChats } from '#pages/core/waiting-chats.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { FullScreenLoading } from '#pages/ui/loading/FullScreenLoading.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { scrollSideways } from '#pages/ui/scrolling/scroll-sideways.ts';
import { TabStripItem } from './TabStripItem.tsx';
import { useFullScreen } from './use-full-screen.ts';
import { useRenewedToken } from './use-renewed-token.ts';
import { syncBounds, useTabHost } from './use-tab-host.ts';
import { useThemeInShell } from './use-theme-in-shell.ts';
import styles from './TabStrip.module.css';

/** The main window's own page. The shell lays the active tab over the area below the strip. */
export function TabStripPage() {
  const [{ tabs, activeTabId }, setTabState] = useState<TabState>({ tabs: [], activeTabId: null });
  const area = useRef<HTMLElement>(null);
  const host = useTabHost(area);
  const isFullScreen = useFullScreen();
  useRenewedToken();
  useThemeInShell();
  const waitingChats = useWaitingChats();
  useEffect(() => tabAPI.onStateUpdated(setTabState), []);

  const activate = (id: string) => {
    syncBounds(area.current);
    void tabAPI.activateTab(id);
  };
  const open = () => {
    syncBounds(area.current);
    void tabAPI.createTab();
  };
  // On macOS the window's buttons lie in the strip.
  const paddingLeft = isMac() && !isFullScreen ? titleBarControlWidth() : 0;
  const isLoading = tabs.find(({ id }) => id === activeTabId)?.isLoading ?? host.state === 'starting';

  return (
    <div className={styles.page}>
      <nav className={styles.strip} aria-label={t('tabs')} style={{ height: TITLE_BAR_HEIGHT, paddingLeft }}>
        <ul className={styles.tabs} onWheel={scrollSideways}>
          {tabs.map((tab) => (
            <TabStripItem
              key={tab.id}
              tab={tab}
              isActive={tab.id === activeTabId}
              needsAttention={tab.parentChatId !== null && waitingChats.has(tab.parentChatId)}
              canClose={tabs.length > 1}
              onActivate={() => activate(tab.id)}
            />
          ))}
        </ul>
        {tabs.length > 0 && tabs.length < MAX_TABS && (
          <button type="button" className={styles.add} aria-label={t('new_tab')} title={t('new_tab')} onClick={open}>
            <AddIcon size={16} />
          </button>
        )}
      </nav>
      <main ref={area} className={styles.area}>
        {host.state === 'failed' ? (
          <LoadFailure text={t('tabs_did_not_open')} onRetry={host.startAgain} />
        ) : (
          isLoading && <FullScreenLoading />
        )}
      </main>
    </div>
  );
}
