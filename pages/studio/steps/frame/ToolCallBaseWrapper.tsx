import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './ToolCallBaseWrapper.module.css';

interface ToolCallBaseWrapperProps {
  readonly title?: ReactNode;
  readonly children: ReactNode;
  /** Takes the place of the body's spacing. */
  readonly childrenClassName?: string;
  /** Takes the place of the space above and below. */
  readonly wrapperClassName?: string;
}

/** A card that fills its place; what is too long scrolls below the title. */
export function ToolCallBaseWrapper({ title, children, ...names }: ToolCallBaseWrapperProps) {
  return (
    <section className={clsx('tool-call-base-wrapper', styles.card, names.wrapperClassName ?? styles.apart)}>
      {title && <header className={clsx('tool-call-base-wrapper-title', styles.title)}>{title}</header>}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls by keyboard */}
      <div tabIndex={0} className={clsx(styles.body, names.childrenClassName ?? styles.spaced)}>
        {children}
      </div>
    </section>
  );
}
