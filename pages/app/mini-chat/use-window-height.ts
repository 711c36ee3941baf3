import { type RefObject, useEffect } from 'react';

const MIN_WINDOW_HEIGHT = 350;
const MAX_WINDOW_HEIGHT = 680;
const RESIZE_DELAY_MS = 100;
/** Above and below the card, for its shadow. */
const MARGINS = 40;

function resize(height: number, isResizable: boolean): void {
  desktopAPI
    .miniChatResize(Math.min(Math.max(height, MIN_WINDOW_HEIGHT), MAX_WINDOW_HEIGHT), isResizable)
    .catch((error: unknown) => console.error('Failed to resize mini chat window:', error));
}

/** The window is as high as its content; a chat has all the height, and the user may change it. */
export function useWindowHeight(card: RefObject<HTMLElement | null>, isChat: boolean): void {
  useEffect(() => {
    if (isChat || !card.current) {
      resize(MAX_WINDOW_HEIGHT, true);
      return undefined;
    }
    let timer: ReturnType<typeof setTimeout>;
    const sizes = new ResizeObserver(([entry]) => {
      const height = Math.ceil(entry?.borderBoxSize[0]?.blockSize ?? 0) + MARGINS;
      clearTimeout(timer);
      timer = setTimeout(resize, RESIZE_DELAY_MS, height, false);
    });
    sizes.observe(card.current);
    return () => {
      sizes.disconnect();
      clearTimeout(timer);
    };
  }, [card, isChat]);
}
