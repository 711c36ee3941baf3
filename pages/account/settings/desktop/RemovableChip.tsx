import clsx from 'clsx';
import { t } from '#pages/base/translate.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { FileFolderIcon } from '#pages/icons/file-icons.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import styles from './RemovableChip.module.css';

interface RemovableChipProps {
  readonly text: string;
  readonly onDelete: (button: Element) => void;
  /** A folder icon stands before the text. */
  readonly showLeftIcon?: boolean;
  /** What it names is gone. */
  readonly isDelete?: boolean;
  readonly tooltipText?: string;
}

export function RemovableChip({ text, onDelete, showLeftIcon, isDelete, tooltipText }: RemovableChipProps) {
  return (
    <li className={clsx(styles.chip, isDelete && styles.gone)}>
      <Hint text={tooltipText ?? text}>
        <span className={styles.text}>
          {showLeftIcon && <FileFolderIcon />}
          <span className={styles.name}>{text}</span>
        </span>
      </Hint>
      <button
        type="button"
        className={styles.remove}
        aria-label={t('remove_file', text)}
        onClick={({ currentTarget }) => onDelete(currentTarget)}
      >
        <SmallCloseIcon />
      </button>
    </li>
  );
}
