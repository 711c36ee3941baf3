import clsx from 'clsx';
import { useMemo, type ReactNode } from 'react';
import { readTerminalText } from '#pages/base/terminal-text.ts';
import { LongText } from '#pages/content/long-texts/LongText.tsx';
import { TypewriterText } from '#pages/content/long-texts/TypewriterText.tsx';
import { useFollowEnd } from '#pages/ui/scrolling/use-follow-end.ts';
import styles from './Terminal.module.css';

interface TerminalProps {
  readonly children: ReactNode;
  /** Its texts are typed out: their end stays in view. */
  readonly isTypedOut: boolean;
}

/** A dark block in the letters of a terminal, in both themes. */
export function Terminal({ children, isTypedOut }: TerminalProps) {
  const growing = useFollowEnd(isTypedOut);
  return (
    <div ref={growing} className={clsx('message-detail-content', styles.terminal)}>
      {children}
    </div>
  );
}

interface TerminalTextProps {
  readonly children: string;
  readonly look?: 'command' | 'output' | 'error';
  readonly isTypedOut?: boolean;
  /** Milliseconds between two steps of the typing. */
  readonly speed?: number;
  readonly onComplete?: () => void;
}

/** A text in a terminal. One that is typed out tells when it stands. */
export function TerminalText({ children, look = 'output', isTypedOut, speed = 30, onComplete }: TerminalTextProps) {
  const text = useMemo(() => readTerminalText(children), [children]);
  return isTypedOut ? (
    <TypewriterText
      text={text}
      speed={speed}
      className={styles[look]}
      enableAnimation={false}
      onComplete={onComplete}
    />
  ) : (
    <LongText className={styles[look]}>{text}</LongText>
  );
}
