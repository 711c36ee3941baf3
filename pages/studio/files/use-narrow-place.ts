import { type RefObject, useLayoutEffect, useState } from 'react';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';

/** In pixels: what the files and an open one take beside each other. */
const LEAST_WIDTH = 430;

/** Whether there is room for one thing only, in a small window or a small part of it. */
export function useNarrowPlace(place: RefObject<HTMLElement | null>): boolean {
  const isNarrowWindow = useNarrowWindow();
  const [isNarrow, setIsNarrow] = useState(false);
  useLayoutEffect(() => {
    if (!place.current) return undefined;
    const observer = new ResizeObserver(([entry]) => {
      const width = entry?.contentRect.width ?? 0;
      // Hidden, it has none.
      if (width > 0) setIsNarrow(width < LEAST_WIDTH);
    });
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [place]);
  return isNarrowWindow || isNarrow;
}
