import type { ReactNode } from 'react';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import styles from './FoundTask.module.css';

interface RowActionProps {
  readonly name: string;
  readonly icon: ReactNode;
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

/** A small button at the end of a row; arrow keys lead to it. */
export function RowAction({ name, icon, disabled, onClick }: RowActionProps) {
  return (
    <Hint text={name}>
      <button
        type="button"
        tabIndex={-1}
        aria-label={name}
        disabled={disabled}
        className={styles.action}
        // The title that is being written keeps the focus until the button has done its work.
        onMouseDown={(event) => event.preventDefault()}
        onClick={onClick}
      >
        {icon}
      </button>
    </Hint>
  );
}
