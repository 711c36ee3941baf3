import { useEffect, useLayoutEffect } from 'react';
import { useLocation } from 'react-router';
import { isBrowserTakenOver } from '#pages/chat/events/browser-takeover.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';

const OPEN_SIDEBAR_WIDTH = 1148;
/** Smaller changes leave the sidebar as the user has put it. */
const NOTICED_CHANGE = { width: 10, height: 50 };

/** Keeps `isMobile` and `menuCollapsed` in step with the width of the page. */
export function useLayoutFlags(): void {
  const isTakeOver = useAppSelector(isBrowserTakenOver);
  const dispatch = useAppDispatch();
  const isNarrow = useNarrowWindow();

  // In the same frame as the style sheets. With the focus in the panel that stays in view, otherwise the chat.
  useLayoutEffect(() => {
    const isInPanel = Boolean(document.activeElement?.closest('#kvd-studio'));
    dispatch(studioActions.setIsMobileStudioZoom(isInPanel));
    dispatch(globalActions.setIsMobile(isNarrow));
  }, [dispatch, isNarrow]);

  useEffect(() => {
    let width = innerWidth;
    let height = innerHeight;
    const apply = () => {
      const isTakenOver = isBrowserTakenOver(appStore.getState());
      dispatch(globalActions.setMenuCollapsed(isTakenOver || width < OPEN_SIDEBAR_WIDTH));
    };
    const follow = () => {
      const isSmallChange =
        Math.abs(innerWidth - width) <= NOTICED_CHANGE.width && Math.abs(innerHeight - height) <= NOTICED_CHANGE.height;
      if (isSmallChange) return;
      width = innerWidth;
      height = innerHeight;
      apply();
    };
    apply();
    addEventListener('resize', follow);
    return () => removeEventListener('resize', follow);
  }, [dispatch]);

  // The browser needs the room. Given back, it stays where it is, and so does the sidebar.
  useEffect(() => {
    if (isTakeOver && !appStore.getState().global.menuCollapsed) dispatch(globalActions.setMenuCollapsed(true));
  }, [dispatch, isTakeOver]);

  // On a phone the sidebar lies over the page that was chosen in it.
  const { key: visit } = useLocation();
  useEffect(() => {
    if (appStore.getState().global.isMobile) dispatch(globalActions.setMenuCollapsed(true));
  }, [dispatch, visit]);
}
