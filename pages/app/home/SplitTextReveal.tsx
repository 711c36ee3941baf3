import type { CSSProperties } from 'react';
import styles from './SplitTextReveal.module.css';

interface SplitTextRevealProps {
  readonly text: string;
  /** Milliseconds between the starts of two characters. */
  readonly delay?: number;
}

/** A heading whose characters rise into place one after the other. */
export function SplitTextReveal({ text, delay = 20 }: SplitTextRevealProps) {
  let count = 0;
  return (
    <h1 className={styles.text} aria-label={text}>
      {text.split(/(?<= )/).map((word, index) => (
        <span key={index} aria-hidden className={styles.word}>
          {word.split('').map((character) => {
            count += 1;
            return (
              <span
                key={count}
                className={styles.character}
                style={{ '--local-delay': `${count * delay}ms` } as CSSProperties}
              >
                {character}
              </span>
            );
          })}
        </span>
      ))}
    </h1>
  );
}
