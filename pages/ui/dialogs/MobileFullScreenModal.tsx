import clsx from 'clsx';
import { useId, useRef, type CSSProperties, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { t } from '#pages/base/translate.ts';
import { DismissIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '../buttons/IconButton.tsx';
import { useLayer } from './LayerProvider.tsx';
import { useDialogPresence } from './use-dialog-presence.ts';
import { useFocusTrap } from './use-focus-trap.ts';
import styles from './MobileFullScreenModal.module.css';

export interface MobileFullScreenModalProps {
  readonly open: boolean;
  readonly onClose?: () => void;
  /** Names the panel to screen readers. */
  readonly label?: string;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly contentClassName?: string;
  readonly contentStyle?: CSSProperties;
  readonly isTransparent?: boolean;
  readonly showCloseBtn?: boolean;
  readonly children?: ReactNode;
}

/** A panel that covers the whole window. */
export function MobileFullScreenModal(props: MobileFullScreenModalProps) {
  const { open, onClose, isTransparent, showCloseBtn = true } = props;
  const isShown = useDialogPresence(open);
  const id = useId();
  const frame = useRef<HTMLDivElement>(null);
  const focusTrap = useFocusTrap(frame, open, onClose);
  const zIndex = useLayer('dialog');
  if (!isShown) return null;

  return createPortal(
    <div
      ref={frame}
      aria-label={props.label}
      aria-labelledby={props.label ? undefined : id}
      className={clsx(styles.layer, props.className)}
      style={{ zIndex, ...props.style }}
      {...focusTrap}
    >
      <div className={clsx('full-screen-modal', styles.panel, !isTransparent && styles.filled)}>
        {showCloseBtn && (
          <IconButton tip="" label={t('close')} className={styles.close} onClick={() => onClose?.()}>
            <DismissIcon />
          </IconButton>
        )}
        <div id={id} className={clsx(styles.content, props.contentClassName)} style={props.contentStyle}>
          {props.children}
        </div>
      </div>
    </div>,
    document.body,
  );
}
