import clsx from 'clsx';
import { useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react';
import { t } from '#pages/base/translate.ts';
import { SidebarUserArea } from '#pages/account/menu/SidebarUserArea.tsx';
import { isBrowserTakenOver } from '#pages/chat/events/browser-takeover.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions, selectHasExperts } from '#pages/core/store/slices/global-slice.ts';
import { holdOpenDialog } from '#pages/ui/dialogs/open-dialogs.ts';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';
import { NewTaskButton } from './NewTaskButton.tsx';
import { SchedulesButton } from './SchedulesButton.tsx';
import { SearchButton } from './SearchButton.tsx';
import { SidebarExperts } from './SidebarExperts.tsx';
import { SidebarHeader } from './SidebarHeader.tsx';
import { SidebarSkeleton } from './SidebarSkeleton.tsx';
import { TaskHistory } from './TaskHistory.tsx';
import { useFirstTaskReport } from './use-first-task-report.ts';
import { useSidebarLists } from './use-sidebar-lists.ts';
import { useTabRequests } from './use-tab-requests.ts';
import { useWebHistoryTip } from './use-web-history-tip.ts';
import styles from './Sidebar.module.css';

/** Time after which changes of the width are drawn as movements: the first layout just stands there. */
const FIRST_LAYOUT_MS = 50;

export function Sidebar() {
  const isReady = useSidebarLists();
  const isCollapsed = useAppSelector(({ global }) => global.menuCollapsed);
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const toggle = useToggle();
  const [isMoving, setIsMoving] = useState(false);
  // When a window widens the store hears of it a moment later: until then the menu must not take the keys.
  const isOverPage = useNarrowWindow() && isMobile && !isCollapsed;
  const frame = useRef<HTMLElement>(null);
  useEffect(() => (isOverPage ? holdOpenDialog() : undefined), [isOverPage]);
  useKeysOverPage(frame, isOverPage, toggle);
  useTabRequests();
  useFirstTaskReport();

  useEffect(() => {
    if (!isReady) return;
    const timer = setTimeout(() => setIsMoving(true), FIRST_LAYOUT_MS);
    return () => clearTimeout(timer);
  }, [isReady]);

  return (
    <aside
      ref={frame}
      aria-label={t('sidebar')}
      inert={isMobile && isCollapsed}
      className={clsx(styles.sidebar, isCollapsed && styles.collapsed, isMoving && styles.moving)}
    >
      <SidebarHeader menuCollapsed={isCollapsed} onToggleExpand={toggle} />
      <nav className={styles.entries}>
        <NewTaskButton isCollapsed={isCollapsed} />
        <SearchButton isCollapsed={isCollapsed} />
        {(isLogin || !isReady) && <SchedulesButton isCollapsed={isCollapsed} />}
      </nav>
      {isReady ? <SidebarLists isCollapsed={isCollapsed} /> : <SidebarSkeleton isCollapsed={isCollapsed} />}
      {isLogin && <SidebarUserArea isCollapsed={isCollapsed} />}
    </aside>
  );
}

function SidebarLists({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const hasExperts = useAppSelector(selectHasExperts);
  const isWebTipOpen = useWebHistoryTip();
  return (
    <>
      {hasExperts && <SidebarExperts isCollapsed={isCollapsed} mayShowTip={isWebTipOpen === false} />}
      <TaskHistory isWebTipOpen={isWebTipOpen} />
    </>
  );
}

/** The header's button and its key. While the user drives the agent's browser the sidebar stays out of the way. */
function useToggle(): () => void {
  const isCollapsed = useAppSelector(({ global }) => global.menuCollapsed);
  const isTakeOver = useAppSelector(isBrowserTakenOver);
  const dispatch = useAppDispatch();
  const toggle = () => void dispatch(globalActions.setMenuCollapsed(isTakeOver || !isCollapsed));

  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== '.' || !(event.metaKey || event.ctrlKey)) return;
    event.preventDefault();
    toggle();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    addEventListener('keydown', listener);
    return () => removeEventListener('keydown', listener);
  }, []);
  return toggle;
}

/** Over the page the sidebar is a menu: it takes the keys as it opens, and Escape gives them back. */
function useKeysOverPage(frame: RefObject<HTMLElement | null>, isOverPage: boolean, close: () => void): void {
  const handleKey = useEffectEvent((event: KeyboardEvent, before: Element | null) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
    close();
    if (before instanceof HTMLElement) before.focus();
  });
  useEffect(() => {
    const sidebar = frame.current;
    if (!isOverPage || !sidebar) return undefined;
    const before = document.activeElement;
    sidebar.querySelector('button')?.focus();
    const listener = (event: KeyboardEvent) => handleKey(event, before);
    sidebar.addEventListener('keydown', listener);
    return () => sidebar.removeEventListener('keydown', listener);
  }, [frame, isOverPage]);
}
