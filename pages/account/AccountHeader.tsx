import { CopyIcon } from '#pages/icons/action-icons.tsx';
import { UidLabelIcon } from '#pages/icons/app-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import styles from './AccountHeader.module.css';

/** Stands above the entries of the account menu: the user's id, which support asks for. */
export function AccountHeader({ userId }: { readonly userId: string }) {
  return (
    <button
      type="button"
      className={styles.id}
      aria-label={t('copy_user_id', userId)}
      onClick={() => void copyText({ content: userId })}
    >
      <UidLabelIcon />
      <span className={styles.number}>{userId}</span>
      <span className={styles.copy}>
        <CopyIcon />
      </span>
    </button>
  );
}
