import { useEffect, useLayoutEffect, useRef, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useLayer } from '#pages/ui/dialogs/LayerProvider.tsx';
import { holdOpenDialog } from '#pages/ui/dialogs/open-dialogs.ts';
import { closeOpenMenus } from '#pages/ui/menus/open-menus.ts';
import styles from './QuietFrame.module.css';

interface QuietFrameProps {
  readonly label: string;
  readonly children: ReactNode;
}

/**
 * A question that came while the user writes. It stands above the page and takes neither focus nor keys: a click
 * answers it, or its keys once Tab has led into it. Then the user writes on where they were.
 */
export function QuietFrame({ label, children }: QuietFrameProps) {
  const frame = useRef<HTMLElement>(null);
  const zIndex = useLayer('dialog');
  useLayoutEffect(() => {
    closeOpenMenus();
    return holdOpenDialog();
  }, []);

  useEffect(() => {
    const field = document.activeElement;
    const enter = (event: KeyboardEvent) => {
      if (event.key !== 'Tab' || event.shiftKey || event.target !== field) return;
      event.preventDefault();
      frame.current?.querySelector('button')?.focus();
    };
    addEventListener('keydown', enter, true);
    const element = frame.current;
    return () => {
      removeEventListener('keydown', enter, true);
      const isFocusFree = document.activeElement === document.body || element?.contains(document.activeElement);
      if (isFocusFree && field instanceof HTMLElement) field.focus({ preventScroll: true });
    };
  }, []);

  return createPortal(
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- it only keeps the caret where it is
    <section
      ref={frame}
      role="alertdialog"
      aria-live="assertive"
      aria-label={label}
      tabIndex={-1}
      className={styles.frame}
      style={{ zIndex }}
      // A click on a button leaves the caret where it is.
      onMouseDown={(event) => event.preventDefault()}
    >
      {children}
    </section>,
    document.body,
  );
}
