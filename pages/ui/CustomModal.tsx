import clsx from 'clsx';
import { ResponsiveModal, type ResponsiveModalProps } from './ResponsiveModal.tsx';
import styles from './ResponsiveModal.module.css';

export interface CustomModalProps extends Omit<ResponsiveModalProps, 'onClose' | 'onClickMask'> {
  /** Called by the close button, by Escape with `closeOnEscape`, and by a click beside the dialog. */
  readonly onCancel?: () => void;
  /** False keeps a dialog with typed text open when the user clicks beside it. */
  readonly maskClosable?: boolean;
  readonly paddingClassName?: string;
}

/** The standard dialog. */
export function CustomModal({ onCancel, maskClosable = true, className, paddingClassName, ...rest }: CustomModalProps) {
  return (
    <ResponsiveModal
      {...rest}
      className={clsx('custom-modal', className, paddingClassName ?? styles.padded)}
      onClose={onCancel}
      onClickMask={maskClosable ? onCancel : undefined}
    />
  );
}
