import type { ReactNode } from 'react';
import styles from './TitledBox.module.css';

interface TitledBoxProps {
  readonly title: ReactNode;
  readonly children: ReactNode;
}

/** A part of a step under a name of its own: a file, a message, a log. */
export function TitledBox({ title, children }: TitledBoxProps) {
  return (
    <section className={styles.box}>
      <h3 className={styles.title}>{title}</h3>
      <div className={styles.body}>{children}</div>
    </section>
  );
}
