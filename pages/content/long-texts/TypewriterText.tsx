import { useEffect, useLayoutEffect, useState, useSyncExternalStore, type CSSProperties } from 'react';
import { LongText } from './LongText.tsx';
import './TypewriterText.css';
import { Typist } from './typist.ts';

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
export function TypewriterText({ text, style, className, onComplete, ...pace }: TypewriterTextProps) {
  const { speed = 50, enableRandomTyping = true, randomChunkSize = [1, 5] } = pace;
  const { enableAnimation = true, animationDuration = 600 } = pace;
  const [least, most] = enableRandomTyping ? randomChunkSize : [1, 1];
  const fade = enableAnimation ? animationDuration : 0;
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;

  const [typist] = useState(() => new Typist());
  const typed = useSyncExternalStore(typist.subscribe, typist.typed);
  useLayoutEffect(() => {
    if (!isStill) typist.type(text, { speed, chunk: [least, most], fade });
  }, [typist, isStill, text, speed, least, most, fade]);
  useEffect(() => () => typist.pause(), [typist]);

  const isComplete = isStill ? text !== '' : typed.isComplete;
  useEffect(() => {
    if (isComplete) onComplete?.();
  }, [isComplete, text, onComplete]);

  return (
    <span className={className} style={style}>
      <LongText>{isStill ? text : typed.settled}</LongText>
      {!isStill &&
        typed.fresh.map((fresh) => (
          <span key={fresh.start} className="typewriter-char" style={{ animationDuration: `${animationDuration}ms` }}>
            {fresh.text}
          </span>
        ))}
    </span>
  );
}
