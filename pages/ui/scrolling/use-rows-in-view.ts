import { useEffect, useState } from 'react';

/** Rows are drawn and left out in groups of so many; one group stands ready beyond each edge. */
const GROUP = 10;

interface Rows {
  readonly first: number;
  readonly end: number;
}

/** The part of a long list that is to be drawn; all rows have one height. Put `setScroller` as `ref` on what scrolls. */
export function useRowsInView(rowHeight: number) {
  const [scroller, setScroller] = useState<Element | null>(null);
  const [rows, setRows] = useState<Rows>({ first: 0, end: 2 * GROUP });

  useEffect(() => {
    if (!scroller) return undefined;
    const look = () => {
      const { scrollTop, clientHeight } = scroller;
      const groupHeight = GROUP * rowHeight;
      const first = GROUP * Math.max(0, Math.floor(scrollTop / groupHeight) - 1);
      const end = GROUP * (Math.ceil((scrollTop + clientHeight) / groupHeight) + 1);
      setRows((last) => (last.first === first && last.end === end ? last : { first, end }));
    };
    const observer = new ResizeObserver(look);
    observer.observe(scroller);
    scroller.addEventListener('scroll', look, { passive: true });
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', look);
    };
  }, [scroller, rowHeight]);

  return { ...rows, setScroller };
}
