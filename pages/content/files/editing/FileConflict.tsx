import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import type { EditedText, EditingState } from './edited-text.ts';
import styles from './FileConflict.module.css';

interface FileConflictProps {
  readonly editing: EditedText;
  readonly kind: NonNullable<EditingState['conflict']>;
  readonly onReopen: () => void;
}

/** Others have written to a file with unsaved text: the user says which of the two stays. */
export function FileConflict({ editing, kind, onReopen }: FileConflictProps) {
  const isGone = kind === 'gone';
  const saveOwn = async () => {
    const problem = await editing.keepOwnText();
    if (problem !== undefined) toast.error(t('file_not_saved', problem));
  };
  const discard = async () => {
    await editing.discard();
    onReopen();
  };
  return (
    <div role="alert" className={styles.conflict}>
      <p>{t(isGone ? 'file_gone_unsaved' : 'file_changed')}</p>
      <Button variant="grayOutline" className={styles.way} onClick={() => void discard()}>
        {t(isGone ? 'file_discard' : 'file_show_other')}
      </Button>
      <Button variant="black" className={styles.way} onClick={() => void saveOwn()}>
        {t('file_save_own')}
      </Button>
    </div>
  );
}
