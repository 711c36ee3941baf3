import clsx from 'clsx';
import { t } from '#pages/base/translate.ts';
import { ExpandChevronIcon } from '#pages/icons/navigation-icons.tsx';
import type { JumpDirection } from './list-scroll.ts';
import styles from './ScrollJumpButton.module.css';

interface ScrollJumpButtonProps {
  readonly direction: JumpDirection;
  readonly onClick: (direction: JumpDirection) => void;
}

/** Leads to the end or to the beginning of a chat. */
export function ScrollJumpButton({ direction, onClick }: ScrollJumpButtonProps) {
  const isUp = direction === 'top';
  return (
    <div className={styles.place}>
      <button
        type="button"
        aria-label={t(isUp ? 'scroll_to_top' : 'scroll_to_end')}
        className={clsx(styles.button, isUp && styles.up)}
        onClick={() => onClick(direction)}
      >
        <ExpandChevronIcon />
      </button>
    </div>
  );
}
