import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { personName } from '../members/person-name.ts';
import { roleLabel, useTeam } from '../use-team.ts';
import styles from './MemberTable.module.css';

/** A member's role. Users who may change it open the menu of roles here. */
export function MemberRole({ member }: { readonly member: WorkspaceMember }) {
  const { currentWorkspace, menuItems, isWorkspaceOnlyOneOwner } = useTeam();
  const isOtherOwner = member.role === WorkspaceRole.OWNER && !member.is_myself;
  const label = roleLabel(member.role);
  if (!currentWorkspace || isOtherOwner || menuItems.length === 0 || isWorkspaceOnlyOneOwner) return label;

  const menu = menuItems.map(({ role, label: name }) => {
    const isCurrent = role === member.role;
    return {
      key: String(role),
      label: isCurrent ? `${name} (${t('Account_status_now')})` : name,
      disabled: isCurrent,
      onClick: () =>
        openDialog('changeRole', {
          workspaceId: currentWorkspace.workspace_id,
          actionMember: member,
          targetRole: role,
        }),
    };
  });
  return (
    <Dropdown menu={menu} placement="bottomLeft">
      <button type="button" className={styles.roleMenu} aria-label={t('change_role_of', personName(member), label)}>
        {label}
        <ChevronIcon className={styles.arrow} />
      </button>
    </Dropdown>
  );
}
