import type { ReactNode } from 'react';
import { ChatType, ModerationStatus } from '#contract/records/chat.ts';
import { classifyPage } from '#pages/base/classify-page.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { BusyTrafficBanner } from './BusyTrafficBanner.tsx';
import { OpenSidebarButton } from './OpenSidebarButton.tsx';
import { SessionControl } from './SessionControl.tsx';
import { SessionTabList } from './SessionTabList.tsx';
import { useSwitchSession } from './use-switch-session.ts';
import styles from './ChatTopBar.module.css';

interface ChatTopBarProps {
  readonly pathname: string;
  /** Who works in the open chat, and what can be done with them; both draw nothing without an expert. */
  readonly expertBadge?: ReactNode;
  readonly expertMenu?: ReactNode;
}

/** The bar above a page: the way to the sidebar where that is hidden, the expert, and the sessions of the open task. */
export function ChatTopBar({ pathname, expertBadge, expertMenu }: ChatTopBarProps) {
  const { isGallery, isHome, isChatPage, isExpertChatPage } = classifyPage(pathname);
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  // A new task shows its chat before the address names it; what the user reads must not move then.
  const hasSessions = useAppSelector(({ history }) => Boolean(history.currentChatId)) || isChatPage;
  const isForbidden = useAppSelector(isOpenChatForbidden);
  if (isGallery) return null;
  return (
    <>
      {isHome && !hasSessions && <BusyTrafficBanner />}
      {(isMobile || hasSessions || isExpertChatPage) && (
        <header className={styles.bar}>
          <OpenSidebarButton />
          {(hasSessions || isExpertChatPage) && expertBadge}
          {hasSessions ? <Sessions /> : <span className={styles.gap} />}
          {(hasSessions || isExpertChatPage) && !isForbidden && expertMenu}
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
