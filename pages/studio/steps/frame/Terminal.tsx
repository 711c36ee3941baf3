import type { ReactNode } from 'react';
import { TypewriterText } from '#pages/content/TypewriterText.tsx';
import { LongText } from '#pages/content/LongText.tsx';
import styles from './Terminal.module.css';

/** A dark block in the letters of a terminal, in both themes. */
export function Terminal({ children }: { readonly children: ReactNode }) {
  return <div className={`message-detail-content ${styles.terminal}`}>{children}</div>;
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
  return isTypedOut ? (
    <TypewriterText
      text={children}
      speed={speed}
      className={styles[look]}
      enableAnimation={false}
      onComplete={onComplete}
    />
  ) : (
    <LongText className={styles[look]}>{children}</LongText>
  );
}
