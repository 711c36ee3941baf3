import { InvitationStatus, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { askToCancelInvitation, askToRemoveMember } from '../members/ask-about-member.ts';
import { personName } from '../members/person-name.ts';
import { useTeam } from '../use-team.ts';
import styles from './MemberTable.module.css';

/** What the user may do about a seat: give up their own, or take somebody's. */
export function MemberAction({ member }: { readonly member: WorkspaceMember }) {
  const { currentWorkspace, canInvite, isWorkspaceOnlyOneOwner } = useTeam();
  if (!currentWorkspace) return null;
  const { workspace_id: workspaceId, workspace_name: workspaceName = '' } = currentWorkspace;

  if (member.is_myself) {
    return (
      <button
        type="button"
        className={styles.act}
        disabled={isWorkspaceOnlyOneOwner}
        onClick={() => openDialog('leaveTeam', { workspaceId, workspaceName })}
      >
        {t('members_action_leave')}
      </button>
    );
  }
  if (!canInvite || member.role === WorkspaceRole.OWNER) return null;
  const isPending = member.invitation_status === InvitationStatus.PENDING;
  const ask = isPending ? askToCancelInvitation : askToRemoveMember;
  const label = t(isPending ? 'members_action_cancel' : 'members_action_remove');
  return (
    <button
      type="button"
      className={styles.act}
      aria-label={`${label}: ${personName(member)}`}
      onClick={() => ask(workspaceId, member)}
    >
      {label}
    </button>
  );
}
