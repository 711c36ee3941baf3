import clsx from 'clsx';
import { useId, type CSSProperties, type ReactElement, type ReactNode } from 'react';
import { ModalCloseIcon } from '#pages/icons/action-icons.tsx';
import { DialogClose, DialogTitle } from './DialogHeader.tsx';
import { DialogLayer } from './DialogLayer.tsx';
import { useDialogPresence } from './use-dialog-presence.ts';
import styles from './CustomModal.module.css';

type Length = number | string;

export interface CustomModalProps {
  readonly open: boolean;
  /** Called by the close button, by Escape with `closeOnEscape`, and by a click beside the dialog. */
  readonly onCancel?: () => void;
  /** False keeps a dialog with typed text open when the user clicks beside it. */
  readonly maskClosable?: boolean;
  readonly title?: string | ReactElement;
  /** Names a dialog without a title to screen readers. */
  readonly label?: string;
  readonly size?: 'sm' | 'md' | 'lg';
  readonly width?: Length;
  readonly height?: Length;
  readonly maxHeight?: Length;
  /** Classes of the content area. */
  readonly className?: string;
  /** Takes the place of its padding. */
  readonly paddingClassName?: string;
  readonly closeOnEscape?: boolean;
  readonly closeBtn?: ReactNode;
  readonly showCloseBtn?: boolean;
  readonly maskClassName?: string;
  readonly footer?: ReactNode;
  readonly children?: ReactNode;
}

/** The standard dialog. */
export function CustomModal(props: CustomModalProps) {
  const { open, onCancel, maskClosable = true, title, label, size = 'md', width, height, maxHeight = '97%' } = props;
  const isShown = useDialogPresence(open);
  const id = useId();
  if (!isShown) return null;

  const hasOwnSize = width !== undefined || height !== undefined;
  return (
    <DialogLayer
      isOpen={open}
      layer="dialog"
      onEscape={props.closeOnEscape ? onCancel : undefined}
      onClickMask={maskClosable ? onCancel : undefined}
      maskClassName={clsx('responsive-modal-mask', props.maskClassName)}
      label={label}
      labelledBy={id}
    >
      <div
        className={clsx('responsive-modal-container', styles.container, width === undefined && styles[size])}
        style={hasOwnSize ? ownSize(width, height, maxHeight) : undefined}
      >
        <div className={styles.card}>
          <div
            id={title ? undefined : id}
            className={clsx('custom-modal', styles.content, props.className, props.paddingClassName ?? styles.padded)}
          >
            {typeof title === 'string' && title && (
              <>
                <DialogTitle id={id}>{title}</DialogTitle>
                {(props.showCloseBtn ?? true) && (
                  <DialogClose onClose={onCancel}>{props.closeBtn ?? <ModalCloseIcon />}</DialogClose>
                )}
              </>
            )}
            {typeof title === 'object' && (
              <div id={id} className={styles.titleRow}>
                {title}
              </div>
            )}
            {props.children}
          </div>
          {props.footer !== undefined && <div className={styles.footer}>{props.footer}</div>}
        </div>
      </div>
    </DialogLayer>
  );
}

function ownSize(width: Length | undefined, height: Length | undefined, maxHeight: Length): CSSProperties {
  const length = (value?: Length) => (typeof value === 'number' ? `${value}px` : value);
  const variables = { '--custom-max-height': length(maxHeight) };
  return { ...variables, width: length(width), maxWidth: '100%', height: length(height) };
}
