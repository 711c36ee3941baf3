import type { ReactNode } from 'react';
import styles from './highlight-search-term.module.css';

/** The text with every occurrence of the term marked, whatever its letter case. */
export function highlightSearchTerm(text: string, term?: string): ReactNode {
  if (!term) return text;
  const literal = term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return text.split(new RegExp(`(${literal})`, 'gi')).map((part, index) =>
    // The pattern's group puts every match between two other parts.
    index % 2 === 1 ? (
      // oxlint-disable-next-line react/no-array-index-key
      <span key={index} className={styles.found}>
        {part}
      </span>
    ) : (
      part
    ),
  );
}
