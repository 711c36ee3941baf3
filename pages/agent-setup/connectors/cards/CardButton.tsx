import { type ReactNode, useState } from 'react';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import styles from './McpCard.module.css';

interface CardButtonProps {
  readonly label: string;
  /** While its promise is open, further clicks do nothing. */
  readonly onClick: () => void | Promise<unknown>;
  readonly children: ReactNode;
}

export function CardButton({ label, onClick, children }: CardButtonProps) {
  const [isBusy, setIsBusy] = useState(false);
  const click = async () => {
    if (isBusy) return;
    setIsBusy(true);
    try {
      await onClick();
    } finally {
      setIsBusy(false);
    }
  };
  return (
    <button type="button" aria-label={label} aria-busy={isBusy} className={styles.button} onClick={() => void click()}>
      {isBusy ? <Spinner size={14} /> : children}
    </button>
  );
}
