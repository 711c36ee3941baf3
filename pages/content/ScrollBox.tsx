import { useEffect, useRef, useState, type ReactNode } from 'react';

interface ScrollBoxProps {
  readonly className: string;
  readonly children: ReactNode;
}

/** Holds what may be wider than a message. The Tab key stops at it only while there is something to scroll. */
export function ScrollBox({ className, children }: ScrollBoxProps) {
  const box = useRef<HTMLSpanElement>(null);
  const [isWide, setIsWide] = useState(false);
  useEffect(() => {
    const place = box.current;
    if (!place) return undefined;
    const measure = new ResizeObserver(() => setIsWide(place.scrollWidth > place.clientWidth));
    measure.observe(place);
    if (place.firstElementChild) measure.observe(place.firstElementChild);
    return () => measure.disconnect();
  }, []);
  return (
    // A formula can stand within a paragraph, which holds no block.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- The arrow keys scroll it.
    <span ref={box} className={className} tabIndex={isWide ? 0 : undefined}>
      {children}
    </span>
  );
}
