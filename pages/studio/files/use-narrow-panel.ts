import { type RefObject, useLayoutEffect, useState } from 'react';

/** In pixels: what the files and an open one take beside each other. */
const LEAST_WIDTH = 430;

/** Whether a part of the panel has room for one thing only. */
export function useNarrowPanel(place: RefObject<HTMLElement | null>): boolean {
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
  return isNarrow;
}
