import { useEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { ComposerCollapseIcon, ComposerExpandIcon } from '#pages/icons/narrow-layout-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import styles from './ExpandButton.module.css';

/** More than two lines. */
const TALL_TEXT = 66;

interface ExpandButtonProps {
  readonly isExpanded: boolean;
  readonly setIsExpanded: (isExpanded: boolean) => void;
}

/** Stands in the corner of the text as soon as that has some lines, and gives it more room. */
export function ExpandButton({ isExpanded, setIsExpanded }: ExpandButtonProps) {
  const corner = useRef<HTMLDivElement>(null);
  const [isTall, setIsTall] = useState(false);
  const findText = () => corner.current?.parentElement?.querySelector<HTMLElement>('[role="textbox"]');

  useEffect(() => {
    const text = findText();
    if (!text || isExpanded) return undefined;
    showCaret(text);
    const sizes = new ResizeObserver(() => setIsTall(text.clientHeight > TALL_TEXT));
    sizes.observe(text);
    return () => sizes.disconnect();
  }, [isExpanded]);

  const toggle = () => {
    if (!hasToken()) return openLogin();
    findText()?.focus({ preventScroll: true });
    setIsExpanded(!isExpanded);
  };
  return (
    <div ref={corner} className={styles.corner}>
      {(isTall || isExpanded) && (
        <IconButton label={t(isExpanded ? 'composer_collapse' : 'composer_expand')} onClick={toggle}>
          {isExpanded ? <ComposerCollapseIcon /> : <ComposerExpandIcon />}
        </IconButton>
      )}
    </div>
  );
}

/** A box that was larger shows the beginning of its text. */
function showCaret(text: HTMLElement): void {
  const selection = document.getSelection();
  if (!selection?.rangeCount || !text.contains(selection.focusNode)) return;
  const caret = selection.getRangeAt(0).getBoundingClientRect();
  text.scrollTop += Math.max(0, caret.bottom - text.getBoundingClientRect().bottom);
}
