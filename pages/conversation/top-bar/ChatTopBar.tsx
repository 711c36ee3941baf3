import { ChatType, ModerationStatus } from '#contract/records/chat.ts';
import { classifyPage } from '#pages/base/classify-page.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { MobileMenuIcon } from '#pages/icons/narrow-layout-icons.tsx';
import { IconButton } from '#pages/ui/IconButton.tsx';
import { BusyTrafficBanner } from './BusyTrafficBanner.tsx';
import { SessionControl } from './SessionControl.tsx';
import { SessionTabList } from './SessionTabList.tsx';
import { useSwitchSession } from './use-switch-session.ts';
import styles from './ChatTopBar.module.css';

/** The bar above a page: the way to the sidebar where that is hidden, and the sessions of the open task. */
export function ChatTopBar({ pathname }: { readonly pathname: string }) {
  const { isGallery, isHome, isChatPage } = classifyPage(pathname);
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  // A new task shows its chat before the address names it; what the user reads must not move then.
  const hasSessions = useAppSelector(({ history }) => Boolean(history.currentChatId)) || isChatPage;
  if (isGallery) return null;
  return (
    <>
      {isHome && !hasSessions && <BusyTrafficBanner />}
      {(isMobile || hasSessions) && (
        <header className={styles.bar}>
          {isMobile && <OpenSidebarButton />}
          {hasSessions && <Sessions />}
        </header>
      )}
    </>
  );
}

/** In the phone layout the collapsed sidebar has no width, and so no button of its own. */
function OpenSidebarButton() {
  const dispatch = useAppDispatch();
  return (
    <IconButton label={t('open_menu')} onClick={() => dispatch(globalActions.setMenuCollapsed(false))}>
      <MobileMenuIcon />
    </IconButton>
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
  const isForbidden = chat?.moderation_status === ModerationStatus.Block;
  return chat !== undefined && !isForbidden && history.chatType !== ChatType.Chat;
}
