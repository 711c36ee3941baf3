import { t } from '#pages/base/translate.ts';
import { SelectElementIcon } from '#pages/icons/action-icons.tsx';
import { Button, type ButtonProps } from './Button.tsx';
import { Hint } from '../hints/Hint.tsx';
import styles from './EditButton.module.css';

interface EditButtonProps {
  readonly onClick?: ButtonProps['onClick'];
  readonly disabled?: boolean;
  readonly className?: string;
  readonly tooltip?: string;
}

export function EditButton({ onClick, disabled, className = styles.edit, tooltip = 'Edit' }: EditButtonProps) {
  const button = (
    <Button variant="white" disabled={disabled} className={className} onClick={onClick}>
      <SelectElementIcon />
      {t('edit_button')}
    </Button>
  );
  if (!tooltip || disabled) return button;
  return <Hint text={tooltip}>{button}</Hint>;
}
