import { InvitationStatus, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { roleLabelKey, useWorkspace } from '#pages/core/workspace-roles.ts';

const NOBODY: readonly WorkspaceMember[] = [];
const { OWNER, ADMIN, MEMBER } = WorkspaceRole;

export const roleLabel = (role: WorkspaceRole | undefined): string => {
  const key = roleLabelKey(role);
  return key ? t(key) : '';
};

/** The roles that somebody may give to others. */
function grantedBy({ isOwner, isAdmin }: ReturnType<typeof useWorkspace>): readonly WorkspaceRole[] {
  if (isOwner) return [OWNER, ADMIN, MEMBER];
  return isAdmin ? [ADMIN, MEMBER] : [];
}

/** The current workspace with its people. What was loaded for another one says nothing about it. */
export function useTeam() {
  const workspace = useWorkspace();
  const loaded = useAppSelector(({ workspace: state }) => state.currentWorkspaceMembers);
  const { currentWorkspace, workspaceDetail: detail } = workspace;
  const members = loaded && loaded.workspace_id === currentWorkspace?.workspace_id ? loaded.members : NOBODY;
  const withStatus = (wanted: InvitationStatus) => members.filter(({ invitation_status: status }) => status === wanted);
  return {
    ...workspace,
    menuItems: grantedBy(workspace).map((role) => ({ role, label: roleLabel(role) })),
    members,
    pendingInvitations: withStatus(InvitationStatus.PENDING),
    otherMembers: withStatus(InvitationStatus.ACCEPTED).filter(({ is_myself: isMyself }) => !isMyself),
    /** Nobody could take the workspace over. */
    isWorkspaceOnlyOneOwner: detail?.role === OWNER && detail.in_used_seats === 1,
  };
}
