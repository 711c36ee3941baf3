import { t } from '#pages/base/translate.ts';
import { folderName } from '#pages/chat/working-folder/folder-name.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useFocusAfterRemoval } from '#pages/ui/dialogs/use-focus-after-removal.ts';
import { PermissionEditor, type PermissionListProps } from './PermissionEditor.tsx';
import { RemovableChip } from './RemovableChip.tsx';
import styles from './PermissionEditor.module.css';

/** The folders that the agent may use in every task. */
export function FilePermissionListEditor({ isOpen, onClose, value, onChange }: PermissionListProps) {
  const keepPlace = useFocusAfterRemoval(value.length);
  const add = async () => {
    const { path } = await desktopAPI.selectDirectory({ title: t('select_folder') });
    if (path && !value.includes(path)) onChange({ add: [path] });
  };
  return (
    <PermissionEditor
      isOpen={isOpen}
      onClose={onClose}
      title={t('desktop_settings_file_perm_title')}
      text={t('desktop_settings_file_perm_desc')}
      action={
        <Button variant="gray" onClick={() => void add()}>
          {t('desktop_settings_file_perm_btn_add')}
        </Button>
      }
    >
      <ul className={styles.box}>
        {value.map((path) => (
          <FolderChip
            key={path}
            path={path}
            onDelete={(button) => {
              keepPlace(button);
              onChange({ remove: [path] });
            }}
          />
        ))}
      </ul>
    </PermissionEditor>
  );
}

interface FolderChipProps {
  readonly path: string;
  readonly onDelete: (button: Element) => void;
}

function FolderChip({ path, onDelete }: FolderChipProps) {
  const isMissing = useLoaded(() => fileToolAPI.stat({ file_path: path }), [path]).state === 'failed';
  return (
    <RemovableChip
      text={folderName(path)}
      showLeftIcon
      isDelete={isMissing}
      tooltipText={isMissing ? t('desktop_settings_workspace_tooltip_file_missing') : path}
      onDelete={onDelete}
    />
  );
}
