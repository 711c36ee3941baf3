import { t } from '#pages/base/translate.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { ThemeCheckIcon } from '#pages/icons/theme-icons.tsx';
import styles from './McpCard.module.css';

interface McpAddButtonProps {
  /** The connector's. */
  readonly name: string;
  /** Everybody has it already. */
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

export function McpAddButton({ name, disabled, onClick }: McpAddButtonProps) {
  if (disabled) {
    return (
      <span className={styles.selected} title={t('added')}>
        <ThemeCheckIcon />
      </span>
    );
  }
  return (
    <button type="button" aria-label={t('mcp_add_named', name)} className={styles.add} onClick={onClick}>
      <AddIcon size={16} />
    </button>
  );
}
