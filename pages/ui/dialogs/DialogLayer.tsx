import clsx from 'clsx';
import { useRef, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useLayer } from './LayerProvider.tsx';
import { useFocusTrap } from './use-focus-trap.ts';
import styles from './DialogLayer.module.css';

interface DialogLayerProps {
  readonly isOpen: boolean;
  readonly layer: 'dialog' | 'modal';
  readonly onEscape?: () => void;
  readonly onClickMask?: () => void;
  readonly className?: string;
  readonly maskClassName?: string;
  /** The id of the element that names the dialog to screen readers. */
  readonly labelledBy?: string;
  readonly label?: string;
  readonly children: ReactNode;
}

/** What all dialogs stand on: a dimmed layer over the window that holds the focus until the dialog closes. */
export function DialogLayer(props: DialogLayerProps) {
  const { isOpen, layer, onEscape, onClickMask, className, maskClassName, labelledBy, label, children } = props;
  const frame = useRef<HTMLElement>(null);
  const focusTrap = useFocusTrap(frame, isOpen, onEscape);
  const zIndex = useLayer(layer);
  // A drag that begins inside the dialog, such as selecting text, may end on the mask without closing it.
  const hasPressBegunOnMask = useRef(false);

  return createPortal(
    <section
      ref={frame}
      aria-label={label}
      aria-labelledby={label ? undefined : labelledBy}
      className={clsx(styles.layer, !isOpen && styles.closing, className)}
      style={{ zIndex }}
      {...focusTrap}
    >
      <div
        role="presentation"
        className={clsx(styles.mask, maskClassName)}
        onMouseDown={(event) => {
          const isOnMask = event.target === event.currentTarget;
          // The second half of a double click was meant for the button that has opened the dialog.
          const isStray = isOnMask && event.detail > 1;
          hasPressBegunOnMask.current = isOnMask && !isStray;
          if (isStray) event.preventDefault();
        }}
        onClick={(event) => {
          if (isOpen && hasPressBegunOnMask.current && event.target === event.currentTarget) onClickMask?.();
        }}
      >
        {children}
      </div>
    </section>,
    document.body,
  );
}
