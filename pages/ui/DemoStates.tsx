import type { ReactNode } from 'react';
import styles from './DemoStates.module.css';

/** For demos: the states of a control side by side. */
export function DemoStates({ children }: { readonly children: ReactNode }) {
  return <div className={styles.states}>{children}</div>;
}

export function DemoState({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  return (
    <figure className={styles.state}>
      <figcaption className={styles.name}>{name}</figcaption>
      {children}
    </figure>
  );
}
