import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { CopyIcon, EditIcon, RevertIcon } from '#pages/icons/action-icons.tsx';
import styles from './MessageActions.module.css';

interface MessageActionsProps {
  readonly text: string;
  readonly onRevert?: () => void;
  readonly onEdit?: () => void;
}

/** What can be done with a sent message. */
export function MessageActions({ text, onRevert, onEdit }: MessageActionsProps) {
  return (
    <div className={styles.actions}>
      {text && (
        <Action
          label={t('copy_send_msg')}
          onClick={() => void copyText({ content: text, notice: t('toast_copy_success') })}
        >
          <CopyIcon />
        </Action>
      )}
      {onRevert && (
        <Action label={t('revert_send_msg')} onClick={onRevert}>
          <RevertIcon />
        </Action>
      )}
      {onEdit && (
        <Action label={t('edit_send_msg')} onClick={onEdit}>
          <EditIcon size={16} />
        </Action>
      )}
    </div>
  );
}

interface ActionProps {
  readonly label: string;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

/** A chat has hundreds of these: the kit's button with its tip would cost more than the rest of the row. */
function Action({ label, onClick, children }: ActionProps) {
  return (
    <button type="button" title={label} aria-label={label} className={styles.action} onClick={onClick}>
      {children}
    </button>
  );
}
