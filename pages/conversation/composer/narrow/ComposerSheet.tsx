import clsx from 'clsx';
import { useRef, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { useLayer } from '#pages/ui/dialogs/LayerProvider.tsx';
import { useFocusTrap } from '#pages/ui/dialogs/use-focus-trap.ts';
import styles from './ComposerSheet.module.css';

interface ComposerSheetProps {
  readonly isOpen: boolean;
  readonly close: () => void;
  readonly children: ReactNode;
}

/**
 * The place of the composer, which a longer text can turn into a sheet over the page. Only its style changes: the box
 * stays where it is in the document, and keeps text, caret and undo.
 */
export function ComposerSheet({ isOpen, close, children }: ComposerSheetProps) {
  const frame = useRef<HTMLDivElement>(null);
  const trap = useFocusTrap(frame, isOpen, close);
  const dialog = { ...trap, 'aria-label': t('composer_sheet'), style: { zIndex: useLayer('dialog') } };
  return (
    <div ref={frame} className={clsx(isOpen && styles.layer)} {...(isOpen && dialog)}>
      {isOpen && <div role="presentation" className={styles.mask} onClick={close} />}
      <div className={clsx(isOpen && styles.sheet)}>{children}</div>
    </div>
  );
}
