import clsx from 'clsx';
import { type FocusEvent, type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { Icon } from '#pages/icons/Icon.tsx';
import { UtilityMagicPencilIcon } from '#pages/icons/utility-icons.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { PromptEditor } from '#pages/ui/prompt-editor/PromptEditor.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import type { MagicCreate } from './use-magic-create.ts';
import styles from './MagicCreateSubAgent.module.css';

/** A round button that grows into a line: one sentence, and the service makes a sub-agent of it. */
export function MagicCreateSubAgent({ magic }: { readonly magic: MagicCreate }) {
  const { sentence, setSentence, isCreating, create } = magic;
  const [isOpen, setIsOpen] = useState(isCreating);
  const box = useRef<HTMLDivElement>(null);
  const opener = useRef<HTMLButtonElement>(null);
  const returnsFocus = useRef(false);

  useEffect(() => {
    if (!isOpen && returnsFocus.current) opener.current?.focus();
    returnsFocus.current = false;
  }, [isOpen]);

  const fold = () => {
    // The focus stays where the user has gone meanwhile. The box itself can't hold the focus while it is locked.
    const focused = document.activeElement;
    returnsFocus.current = focused === document.body || Boolean(box.current?.contains(focused));
    setIsOpen(false);
  };
  const submit = async () => {
    if (await create()) fold();
  };
  const leave = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!isCreating && !currentTarget.contains(relatedTarget)) setIsOpen(false);
  };
  const handleKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !isOpen || isCreating) return;
    event.preventDefault();
    fold();
  };

  const canSend = sentence.trim() !== '' && !isCreating;
  return (
    <div
      ref={box}
      role="presentation"
      className={clsx(styles.box, isOpen && styles.open)}
      onBlur={leave}
      onKeyDown={handleKey}
    >
      {isOpen ? (
        <>
          <PromptEditor
            value={sentence}
            onChange={setSentence}
            onEnter={() => void submit()}
            placeholder={t('magic_create_placeholder')}
            disabled={isCreating}
            takesFocus={!isCreating}
            minHeight="24px"
            className={styles.editor}
          />
          <button
            type="button"
            aria-label={t('send')}
            aria-disabled={!canSend}
            className={styles.send}
            onClick={() => void submit()}
          >
            {isCreating ? <Spinner size={16} /> : <Icon box={20} size={20} lines="M12 20V4M5 11l7-7 7 7" />}
          </button>
        </>
      ) : (
        <Hint text={t('magic_create_tip')} placement="right">
          <button
            ref={opener}
            type="button"
            aria-label={t('magic_create_tip')}
            className={styles.opener}
            onClick={() => setIsOpen(true)}
          >
            <UtilityMagicPencilIcon />
          </button>
        </Hint>
      )}
    </div>
  );
}
