import { useNavigate } from 'react-router';
import type { Workspace } from '#contract/records/workspace.ts';
import { WorkspaceType } from '#contract/records/workspace-codes.ts';
import { t } from '#pages/base/translate.ts';
import { holdsUnsavedWork } from '#pages/chat/tasks/leave-guard.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { roleLabelKey, useWorkspace } from '#pages/core/workspace-roles.ts';
import { WorkspaceSwitchIcon } from '#pages/icons/account-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { askToSwitchWorkspace } from '../workspace/ask-to-switch.ts';
import styles from './WorkspaceSwitcher.module.css';

const isTeam = ({ workspace_type: type }: Workspace) => type === WorkspaceType.TEAM;
const nameOf = (workspace: Workspace) => (isTeam(workspace) && workspace.workspace_name) || t('Account_type_personal');

/** The name of the workspace. Users with several open the list of them here. */
export function WorkspaceSwitcher({ onSwitch }: { readonly onSwitch: () => void }) {
  const { workspaces, currentWorkspace } = useWorkspace();
  const navigate = useNavigate();
  const switchTo = async (workspaceId: number) => {
    // The switch closes the page: what would be lost with it is asked for before anything changes.
    if (!holdsUnsavedWork() || (await openPage('/', navigate))) askToSwitchWorkspace(workspaceId);
  };
  if (!currentWorkspace) return null;
  const name = nameOf(currentWorkspace);
  if (workspaces.length < 2) return <p className={styles.card}>{name}</p>;

  const menu = workspaces.map((workspace) => ({
    key: String(workspace.workspace_id),
    label: <WorkspaceRow workspace={workspace} />,
    active: workspace.selected,
    onClick: () => {
      onSwitch();
      if (!workspace.selected) void switchTo(workspace.workspace_id);
    },
  }));
  return (
    <Dropdown menu={menu} placement="bottomRight" overlayClassName={styles.list}>
      <button type="button" className={styles.card} aria-label={t('workspace_to_switch', name)}>
        <span className={styles.name}>{name}</span>
        <WorkspaceSwitchIcon />
      </button>
    </Dropdown>
  );
}

function WorkspaceRow({ workspace }: { readonly workspace: Workspace }) {
  const role = isTeam(workspace) && roleLabelKey(workspace.role);
  return (
    <span className={styles.row}>
      <span className={styles.name}>{nameOf(workspace)}</span>
      {role && <span className={styles.role}>{t(role)}</span>}
    </span>
  );
}
