import { type RefObject, useEffect, useRef, useState } from 'react';

const STEP = 240;
const HOLD_MS = 500;
const REPEAT_MS = 250;

interface SideScroll {
  readonly row: RefObject<HTMLDivElement | null>;
  readonly canScrollLeft: boolean;
  readonly canScrollRight: boolean;
  /** Handlers of an arrow: a press makes one step, a long one more of them. */
  readonly holdArrow: (direction: 1 | -1) => {
    readonly onPointerDown: () => void;
    readonly onPointerUp: () => void;
    readonly onPointerLeave: () => void;
  };
}

/** A row that is wider than its place, with arrows at the ends behind which more of it lies. */
export function useSideScroll(content: readonly unknown[]): SideScroll {
  const row = useRef<HTMLDivElement>(null);
  const [ends, setEnds] = useState({ canScrollLeft: false, canScrollRight: false });
  const repeat = useRef<ReturnType<typeof setInterval>>(undefined);
  const isFilled = content.length > 0;

  useEffect(() => {
    const element = row.current;
    if (!element) return undefined;
    const look = () => {
      const { scrollLeft, scrollWidth, clientWidth } = element;
      setEnds({ canScrollLeft: scrollLeft > 0, canScrollRight: Math.ceil(scrollLeft) < scrollWidth - clientWidth });
    };
    look();
    const resizes = new ResizeObserver(look);
    resizes.observe(element);
    element.addEventListener('scroll', look, { passive: true });
    return () => {
      resizes.disconnect();
      element.removeEventListener('scroll', look);
    };
  }, [isFilled, content]);

  // Timeouts and intervals share their numbers.
  const stop = () => clearInterval(repeat.current);
  useEffect(() => () => clearInterval(repeat.current), []);

  const holdArrow = (direction: 1 | -1) => {
    const step = () => row.current?.scrollBy({ left: direction * STEP, behavior: 'smooth' });
    const start = () => {
      stop();
      step();
      repeat.current = setTimeout(() => {
        repeat.current = setInterval(step, REPEAT_MS);
      }, HOLD_MS);
    };
    return { onPointerDown: start, onPointerUp: stop, onPointerLeave: stop };
  };
  return { row, ...ends, holdArrow };
}
