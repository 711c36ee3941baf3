import type { CSSProperties } from 'react';
import styles from './SplitTextReveal.module.css';

interface SplitTextRevealProps {
  readonly text: string;
  /** Milliseconds between the starts of two characters. */
  readonly delay?: number;
}

/** A heading whose characters rise into place one after the other. */
export function SplitTextReveal({ text, delay = 20 }: SplitTextRevealProps) {
  const words = text.split(/(?<= )/);
  return (
    <h1 className={styles.text} aria-label={text}>
      {words.map((word, index) => {
        const start = words.slice(0, index).join('').length;
        return (
          <span key={start} aria-hidden className={styles.word}>
            {word.split('').map((character, place) => (
              <span
                key={place}
                className={styles.character}
                style={{ '--local-delay': `${(start + place) * delay}ms` } as CSSProperties}
              >
                {character}
              </span>
            ))}
          </span>
        );
      })}
    </h1>
  );
}
