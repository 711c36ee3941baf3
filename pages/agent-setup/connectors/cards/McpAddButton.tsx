import { t } from '#pages/base/translate.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { ThemeCheckIcon } from '#pages/icons/theme-icons.tsx';
import { CardButton } from './CardButton.tsx';
import styles from './McpCard.module.css';

interface McpAddButtonProps {
  /** That of the connector. */
  readonly name: string;
  /** Everybody has it already. */
  readonly disabled?: boolean;
  readonly onClick: () => void | Promise<unknown>;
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
    <CardButton label={t('mcp_add_named', name)} onClick={onClick}>
      <AddIcon size={16} />
    </CardButton>
  );
}
