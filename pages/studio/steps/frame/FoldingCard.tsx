import { useState, type ReactNode } from 'react';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import styles from './FoldingCard.module.css';

interface FoldingCardProps {
  readonly title: ReactNode;
  /** Buttons beside the title. */
  readonly actions?: ReactNode;
  readonly isOpenAtFirst?: boolean;
  readonly children: ReactNode;
}

/** One of several things of a step, which its title opens and closes. */
export function FoldingCard({ title, actions, isOpenAtFirst = false, children }: FoldingCardProps) {
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  return (
    <section className={styles.card}>
      <div className={styles.header}>
        <button type="button" aria-expanded={isOpen} className={styles.fold} onClick={() => setIsOpen(!isOpen)}>
          <ChevronRightIcon className={styles.chevron} />
          <span className={styles.name}>{title}</span>
        </button>
        {actions}
      </div>
      {isOpen && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls by keyboard
        <div tabIndex={0} className={styles.body}>
          {children}
        </div>
      )}
    </section>
  );
}
