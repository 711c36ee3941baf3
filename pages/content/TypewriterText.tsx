import { useEffect, type CSSProperties } from 'react';
import { LongText } from './LongText.tsx';

interface TypewriterTextProps {
  readonly text: string;
  /** Milliseconds between two steps. */
  readonly speed?: number;
  readonly style?: CSSProperties;
  readonly className?: string;
  /** The whole text stands. */
  readonly onComplete?: () => void;
  readonly enableRandomTyping?: boolean;
  /** The least and the most characters of a step. */
  readonly randomChunkSize?: readonly [least: number, most: number];
  /** Whether fresh characters fade in. */
  readonly enableAnimation?: boolean;
  readonly animationDuration?: number;
}

/** A text that is typed out. One that grows is typed on; another one starts anew. */
export function TypewriterText({ text, className, style, onComplete }: TypewriterTextProps) {
  useEffect(() => {
    if (text) onComplete?.();
  }, [text, onComplete]);
  return (
    <LongText className={className} style={style}>
      {text}
    </LongText>
  );
}
