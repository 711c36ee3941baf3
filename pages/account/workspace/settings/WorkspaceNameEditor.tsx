import { useEffect, useRef, useState, type KeyboardEvent } from 'react';
import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { displayWidth } from '#pages/base/formatting/text-width.ts';
import { t } from '#pages/base/translate.ts';
import { workspaceApi } from '#pages/core/api/workspaces.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { workspaceActions } from '#pages/core/store/slices/workspace-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { EditNameIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { changeTeam } from '../members/change-team.ts';
import { useTeam } from '../use-team.ts';
import styles from './WorkspaceNameEditor.module.css';

const MAX_WIDTH = 50;

/** The name of the team, which its owner can change. */
export function WorkspaceNameEditor() {
  const { workspaceDetail: detail } = useTeam();
  const dispatch = useAppDispatch();
  /** What the owner types; nothing while they don't. */
  const [draft, setDraft] = useState<string>();
  const [isSaving, setIsSaving] = useState(false);
  const row = useReturnedFocus(draft !== undefined);
  if (!detail) return null;

  const { workspace_id, workspace_name: name = '', role } = detail;
  const save = async () => {
    const wanted = draft?.trim() ?? '';
    if (isSaving) return;
    if (displayWidth(wanted) > MAX_WIDTH) {
      // The text stays, to be shortened.
      toast.error(t('workspace_name_invalid_toast'));
      return;
    }
    if (!wanted) toast.error(t('workspace_name_empty_toast'));
    if (wanted && wanted !== name && !(await rename(wanted))) return;
    setDraft(undefined);
  };
  const rename = async (workspace_name: string) => {
    setIsSaving(true);
    const send = () => workspaceApi.modifyWorkspace({ workspace_id, workspace_name });
    const isDone = await changeTeam(workspace_id, send, t('workspace_name_update_toast'));
    setIsSaving(false);
    if (isDone) dispatch(workspaceActions.setWorkspaceDetail({ ...detail, workspace_name }));
    return isDone;
  };
  const handleKey = ({ key, nativeEvent }: KeyboardEvent) => {
    if (nativeEvent.isComposing) return;
    if (key === 'Enter') void save();
    if (key === 'Escape') setDraft(undefined);
  };

  if (draft === undefined) {
    return (
      <div ref={row} className={styles.row}>
        <h1 className={styles.name}>{name}</h1>
        {role === WorkspaceRole.OWNER && (
          <IconButton tip={t('rename_workspace')} onClick={() => setDraft(name)}>
            <EditNameIcon />
          </IconButton>
        )}
      </div>
    );
  }
  return (
    <div className={styles.row}>
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the owner has just asked to type here
        autoFocus
        allowClear
        aria-label={t('enter_workspace_name')}
        placeholder={t('enter_workspace_name')}
        disabled={isSaving}
        value={draft}
        onChange={({ target }) => setDraft(target.value)}
        onKeyDown={handleKey}
        onBlur={() => void save()}
      />
    </div>
  );
}

/** After an end by keyboard the focus is where it began: on the button of the row. */
function useReturnedFocus(isEditing: boolean) {
  const row = useRef<HTMLDivElement>(null);
  const wasEditing = useRef(false);
  useEffect(() => {
    const isFocusFree = document.activeElement === document.body;
    if (wasEditing.current && !isEditing && isFocusFree) row.current?.querySelector('button')?.focus();
    wasEditing.current = isEditing;
  }, [isEditing]);
  return row;
}
