import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { EditedText, openText } from '#pages/content/files/editing/edited-text.ts';
import { removeDraft } from '#pages/content/files/editing/file-drafts.ts';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './CloseFileDialog.module.css';

interface CloseFileDialogProps {
  /** The file with unsaved changes that is to be closed. */
  readonly file: WorkspaceFile | undefined;
  readonly onCancel: () => void;
  readonly onClose: (file: WorkspaceFile) => void;
  /** Others have changed it meanwhile: its editor asks which text stays. */
  readonly onConflict: (file: WorkspaceFile) => void;
}

export function CloseFileDialog({ file, onCancel, onClose, onConflict }: CloseFileDialogProps) {
  const [isBusy, setIsBusy] = useState(false);
  const act = async (work: (closed: WorkspaceFile) => Promise<void>) => {
    if (!file) return;
    setIsBusy(true);
    try {
      await work(file);
    } catch (error) {
      toast.error(t('file_not_saved', error instanceof Error ? error.message : String(error)));
    } finally {
      setIsBusy(false);
    }
  };
  const save = async (closed: WorkspaceFile) => {
    const opened = await openText(closed);
    if (!(opened instanceof EditedText)) throw new Error(t(opened));
    const problem = await opened.save();
    if (problem !== undefined) throw new Error(problem);
    if (opened.getState().conflict) onConflict(closed);
    else onClose(closed);
  };
  const discard = async (closed: WorkspaceFile) => {
    onClose(closed);
    // The editor leaves a last draft when it goes.
    await new Promise((done) => setTimeout(done));
    await removeDraft(closed.id);
  };
  return (
    <CustomModal
      open={file !== undefined}
      title={t('file_close_title')}
      size="sm"
      showCloseBtn={false}
      closeOnEscape
      onCancel={onCancel}
    >
      <p className={styles.text}>{t('file_close_text', file?.name ?? '')}</p>
      <div className={styles.buttons}>
        <Button variant="gray" disabled={isBusy} onClick={onCancel}>
          {t('general_cancel')}
        </Button>
        <Button variant="redOutline" disabled={isBusy} onClick={() => void act(discard)}>
          {t('file_discard')}
        </Button>
        <Button variant="black" loading={isBusy} onClick={() => void act(save)}>
          {t('code_editor_save')}
        </Button>
      </div>
    </CustomModal>
  );
}
