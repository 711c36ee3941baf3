import { useEffect, useState, type RefObject } from 'react';
import type { BrowserBounds } from '#contract/bridge/browser.ts';
import { TITLE_BAR_HEIGHT } from '#pages/core/platform.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { placeBrowser } from '#pages/tools/browser/chat-browser.ts';
import { watchMenusOver } from '#pages/ui/menus/open-menus.ts';

/** As long as a dialog takes to go. */
const UNCOVERED_AFTER_MS = 300;
const FULL_SCREEN_AFTER_MS = 500;

type Place = RefObject<HTMLElement | null>;

/** Keeps the agent's browser over its place, and out of sight while nobody looks or something opens over it. */
export function useBrowserPlace(place: Place, isVisible: boolean): void {
  const isCovered = useIsCovered(place);
  const isShown = isVisible && !isCovered;
  useEffect(() => {
    const element = place.current;
    if (!isShown || !element) return undefined;
    let frame = 0;
    const follow = () => placeBrowser(measure(element));
    const followSoon = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(follow);
    };
    follow();
    const sizes = new ResizeObserver(follow);
    sizes.observe(element);
    // The panel moves without a change of size, too.
    const listening = new AbortController();
    for (const event of ['resize', 'scroll', 'transitionrun', 'transitionend'])
      addEventListener(event, followSoon, { capture: true, signal: listening.signal });
    let timer: ReturnType<typeof setTimeout>;
    const stopFollowing = desktopAPI.onFullScreenChanged(() => {
      timer = setTimeout(follow, FULL_SCREEN_AFTER_MS);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      sizes.disconnect();
      listening.abort();
      stopFollowing();
      placeBrowser(undefined);
    };
  }, [place, isShown]);
}

/** In the window's pixels. A panel that opens or closes has no place: it is still being scaled, or inert already. */
function measure(element: HTMLElement): BrowserBounds | undefined {
  const { x, y, width, height } = element.getBoundingClientRect();
  if (!width || !height || Math.abs(width - element.offsetWidth) > 1 || element.closest('[inert]')) return undefined;
  return {
    x: Math.round(x),
    y: Math.round(y + TITLE_BAR_HEIGHT),
    width: Math.round(width),
    height: Math.round(height),
  };
}

/** The browser lies above every page: whatever opens there would be under it. It comes back when that has gone. */
function useIsCovered(place: Place): boolean {
  const hasDialog = useAppSelector(({ global }) => global.hasActiveModal);
  const [hasMenu, setHasMenu] = useState(false);
  useEffect(() => watchMenusOver(() => place.current, setHasMenu), [place]);

  const isCoveredNow = hasDialog || hasMenu;
  const [isCovered, setIsCovered] = useState(isCoveredNow);
  if (isCoveredNow && !isCovered) setIsCovered(true);
  useEffect(() => {
    if (isCoveredNow) return undefined;
    const timer = setTimeout(() => setIsCovered(false), UNCOVERED_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isCoveredNow]);
  return isCovered;
}
