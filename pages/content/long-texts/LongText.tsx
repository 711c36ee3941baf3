import clsx from 'clsx';
import { useLayoutEffect, useRef, type CSSProperties } from 'react';
import { GrowingText } from '../growing-text.ts';
import './LongText.css';

interface LongTextProps {
  readonly children: string;
  readonly className?: string;
  readonly style?: CSSProperties;
}

/** Plain text of any length, with its blanks and line breaks. What is out of view costs nothing, and it may grow. */
export function LongText({ children: text, className, style }: LongTextProps) {
  const place = useRef<HTMLSpanElement>(null);
  const shown = useRef<GrowingText>(null);
  useLayoutEffect(() => {
    if (place.current) (shown.current ??= new GrowingText(place.current)).show(text);
  }, [text]);
  return <span ref={place} className={clsx('long-text', className)} style={style} />;
}
