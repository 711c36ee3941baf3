import clsx from 'clsx';
import { isValidElement, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import styles from './DialogHeader.module.css';

interface DialogCloseProps {
  readonly onClose?: () => void;
  readonly className?: string;
  readonly children: ReactNode;
}

/** The close area in the corner of a dialog. It is a button, unless its content brings a button of its own. */
export function DialogClose({ onClose, className, children }: DialogCloseProps) {
  const hasOwnButton = isValidElement<{ onClick?: unknown }>(children) && children.props.onClick !== undefined;
  if (!onClose || hasOwnButton) {
    return (
      <div role="presentation" className={clsx(styles.close, className)} onClick={() => onClose?.()}>
        {children}
      </div>
    );
  }
  return (
    <button type="button" aria-label={t('close')} className={clsx(styles.close, className)} onClick={() => onClose()}>
      {children}
    </button>
  );
}

export function DialogTitle({ id, children }: { readonly id: string; readonly children: ReactNode }) {
  return (
    <h2 id={id} className={styles.title}>
      {children}
    </h2>
  );
}
