import type { ReactNode } from 'react';
import { ChatType, ModerationStatus } from '#contract/records/chat.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { classifyPage } from '#pages/base/addresses/classify-page.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { webOnly } from '#pages/ui/web-only.tsx';
import { BusyTrafficBanner } from './BusyTrafficBanner.tsx';
import { OpenSidebarButton } from './OpenSidebarButton.tsx';
import { SessionControl } from './SessionControl.tsx';
import { SessionTabList } from './SessionTabList.tsx';
import { useSwitchSession } from './use-switch-session.ts';
import styles from './ChatTopBar.module.css';

const ShareMenu = webOnly(() => import('../sharing/ShareMenu.tsx'));
const TopBarLinks = webOnly(() => import('./TopBarLinks.tsx'));

interface ChatTopBarProps {
  readonly pathname: string;
  /** The expert of the open chat, and what can be done with it; both draw nothing without one. */
  readonly expertBadge?: ReactNode;
  readonly expertMenu?: ReactNode;
}

/** The bar above a page: the way to the sidebar where that is hidden, the expert, and the sessions of the open task. */
export function ChatTopBar({ pathname, expertBadge, expertMenu }: ChatTopBarProps) {
  const { isGallery, isHome, isChatPage, isExpertChatPage, isSchedulePage } = classifyPage(pathname);
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  // A new task shows its chat before the address names it; what the user reads must not move then.
  const hasSessions = useAppSelector(({ history }) => Boolean(history.currentChatId)) || isChatPage;
  const isForbidden = useAppSelector(isOpenChatForbidden);
  if (isGallery) return null;

  const isInTask = hasSessions || isExpertChatPage;
  const hasLinks = buildFlags.isWebBuild && !isInTask && !isSchedulePage;
  return (
    <>
      {isHome && !hasSessions && <BusyTrafficBanner />}
      {(isMobile || isInTask || hasLinks) && (
        <header className={styles.bar}>
          <OpenSidebarButton />
          {isInTask && expertBadge}
          {hasSessions ? <Sessions /> : <span className={styles.gap} />}
          {isInTask && !isForbidden && (
            <>
              <ShareMenu />
              {expertMenu}
            </>
          )}
          {hasLinks && <TopBarLinks />}
        </header>
      )}
    </>
  );
}

function Sessions() {
  const { switchSession, switchingTo } = useSwitchSession();
  const hasControl = useAppSelector(mayChangeSessions);
  return (
    <>
      <SessionTabList onSwitch={switchSession} switchingTo={switchingTo} />
      {hasControl && <SessionControl onSwitch={switchSession} />}
    </>
  );
}

function mayChangeSessions({ history }: AppState): boolean {
  const chat = history.chatHistoryMap[history.currentChatId ?? 0];
  return chat !== undefined && chat.moderation_status !== ModerationStatus.Block && history.chatType !== ChatType.Chat;
}

const isOpenChatForbidden = ({ history }: AppState) =>
  history.chatHistoryMap[history.currentChatId ?? 0]?.moderation_status === ModerationStatus.Block;
