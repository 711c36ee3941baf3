import clsx from 'clsx';
import { useId, type ReactNode } from 'react';
import { ModalCloseIcon } from '#pages/icons/action-icons.tsx';
import { DialogClose, DialogTitle } from './DialogHeader.tsx';
import { DialogLayer } from './DialogLayer.tsx';
import { DragHandle } from './DragHandle.tsx';
import { LayerProvider, useLayer } from './LayerProvider.tsx';
import styles from './Modal.module.css';

export interface ModalProps {
  readonly open: boolean;
  readonly onClose?: () => void;
  readonly onClickMask?: () => void;
  readonly title?: ReactNode;
  /** Names a dialog without a title to screen readers. */
  readonly label?: string;
  readonly size?: 'sm' | 'md' | 'lg';
  /** Classes of the card; they take the place of its padding. */
  readonly className?: string;
  readonly closeOnEscape?: boolean;
  /** False shows a drag handle in place of the cross in a narrow window. */
  readonly closeBtn?: boolean;
  readonly children?: ReactNode;
}

/** A plain dialog above all others, for signing in. It leaves at once and does not count as an open dialog. */
export function Modal(props: ModalProps) {
  const { open, onClose, onClickMask, title, size = 'md', closeBtn = true } = props;
  const id = useId();
  const base = useLayer('modal');
  if (!open) return null;

  return (
    <DialogLayer
      isOpen
      layer="modal"
      onEscape={props.closeOnEscape ? onClose : undefined}
      onClickMask={onClickMask}
      maskClassName={styles.mask}
      label={props.label}
      labelledBy={id}
    >
      <LayerProvider base={base}>
        <div id={title ? undefined : id} className={clsx(styles.card, styles[size], props.className ?? styles.padded)}>
          {!closeBtn && <DragHandle className={styles.narrowOnly} onClick={() => onClickMask?.()} />}
          {title && <DialogTitle id={id}>{title}</DialogTitle>}
          {onClose && (
            <DialogClose onClose={onClose} className={clsx(!closeBtn && styles.wideOnly)}>
              <ModalCloseIcon />
            </DialogClose>
          )}
          {props.children}
        </div>
      </LayerProvider>
    </DialogLayer>
  );
}
