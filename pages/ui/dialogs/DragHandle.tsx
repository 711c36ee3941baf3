import clsx from 'clsx';
import type { ComponentProps } from 'react';
import styles from './DragHandle.module.css';

/** The bar at the top of what a finger can push away. */
export function DragHandle({ className, ...rest }: ComponentProps<'div'>) {
  return (
    <div {...rest} role="presentation" className={clsx(styles.handle, className)}>
      <div className={styles.bar} />
    </div>
  );
}
