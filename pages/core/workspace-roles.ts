import { WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import type { TextKey } from '#pages/base/translate.ts';
import { selectCurrentWorkspace } from './store/current-workspace.ts';
import { useAppSelector } from './store/hooks.ts';

/** The user alone. */
export const PERSONAL_WORKSPACE_ID = 0;

const ROLE_LABELS: Partial<Record<number, TextKey>> = {
  [WorkspaceRole.OWNER]: 'members_role_owner',
  [WorkspaceRole.ADMIN]: 'members_role_admin',
  [WorkspaceRole.MEMBER]: 'members_role_member',
};
export const roleLabelKey = (role: WorkspaceRole | undefined): TextKey | undefined => ROLE_LABELS[role ?? 0];

/** The workspaces of the user, and what they are and may do in the current one. */
export function useWorkspace() {
  const workspaces = useAppSelector(({ user }) => user.workspaces);
  const currentWorkspace = useAppSelector(selectCurrentWorkspace);
  const detail = useAppSelector(({ workspace }) => workspace.workspaceDetail);
  const { role, workspace_id: id, workspace_type: type } = currentWorkspace ?? {};
  const isTeamUser = type === WorkspaceType.TEAM;
  const isOwner = role === WorkspaceRole.OWNER;
  const isAdmin = role === WorkspaceRole.ADMIN;
  const canInvite = isOwner || isAdmin;
  return {
    workspaces,
    currentWorkspace,
    isTeamUser,
    isOwner,
    isAdmin,
    isMember: role === WorkspaceRole.MEMBER,
    canInvite,
    canManageConnectors: currentWorkspace !== undefined && (canInvite || !isTeamUser),
    /** What was loaded for another workspace says nothing about this one. */
    workspaceDetail: detail?.workspace_id === id ? detail : undefined,
  };
}
