import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { DismissIcon } from '#pages/icons/action-icons.tsx';
import { IconButton, type IconButtonProps } from './IconButton.tsx';
import styles from './CloseIconButton.module.css';

interface CloseIconButtonProps {
  readonly onClick?: IconButtonProps['onClick'];
  readonly tip?: ReactNode;
}

/** The close cross of a dialog. In the close area of a dialog frame it needs no `onClick`. */
export function CloseIconButton({ onClick, tip = '' }: CloseIconButtonProps) {
  return (
    <IconButton tip={tip} label={onClick && t('close')} className={styles.close} onClick={onClick}>
      <DismissIcon />
    </IconButton>
  );
}
