import { t } from '#pages/base/translate.ts';
import { downloadBlob } from '#pages/core/files/download.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FileDownloadIcon } from '#pages/icons/file-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import type { EditedText, EditingState } from './edited-text.ts';
import styles from './EditorHeader.module.css';

export type MarkdownMode = 'preview' | 'edit';

interface EditorHeaderProps {
  readonly editing: EditedText;
  readonly state: EditingState;
  readonly whyReadOnly?: string;
  /** Only for texts that have two views. */
  readonly mode?: MarkdownMode;
  readonly onMode: (mode: MarkdownMode) => void;
  readonly onSave?: () => void;
}

export function EditorHeader({ editing, state, whyReadOnly, mode, onMode, onSave }: EditorHeaderProps) {
  const maySave = useAppSelector(({ global }) => Boolean(global.agentConfig?.enable_second_edit));
  const { file } = editing;
  const { isUnsaved, isSaving, isAtRisk, conflict } = state;
  const download = () => downloadBlob(new Blob([editing.getText()], { type: 'text/plain;charset=utf-8' }), file.name);
  return (
    <header className={styles.header}>
      <span className={styles.path} title={file.path}>
        {file.path}
      </span>
      {isAtRisk && (
        <span role="alert" className={styles.risk}>
          {t('file_at_risk')}
        </span>
      )}
      {maySave && isUnsaved && !isAtRisk && (
        <span className={styles.unsaved}>
          <span aria-hidden>•</span> {t('code_editor_unsaved_changes')}
        </span>
      )}
      {maySave && whyReadOnly !== undefined && (
        <Hint text={whyReadOnly} placement="bottom">
          {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard can ask why, too */}
          <span tabIndex={0} aria-description={whyReadOnly} className={styles.badge}>
            {t('code_editor_read_only')}
          </span>
        </Hint>
      )}
      {mode && whyReadOnly === undefined && (
        <Segmented<MarkdownMode>
          shape="round"
          size="small"
          aria-label={t('file_view')}
          value={mode}
          options={[
            { value: 'edit', label: t('file_view_edit') },
            { value: 'preview', label: t('file_view_preview') },
          ]}
          onChange={onMode}
        />
      )}
      {(!maySave || !file.local) && (
        <IconButton tip={t('download_file')} onClick={download}>
          <FileDownloadIcon />
        </IconButton>
      )}
      {maySave && onSave && whyReadOnly === undefined && isUnsaved && !conflict && (
        <Button variant="black" className={styles.save} disabled={isSaving} onClick={onSave}>
          {t(isSaving ? 'code_editor_saving' : 'code_editor_save')}
        </Button>
      )}
    </header>
  );
}
