import type { MemberAction, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { WorkspaceDetail, WorkspaceMember } from '#contract/records/workspace.ts';
import { agentOperation } from './agent-operation.ts';

type OneWorkspace = { workspace_id: number };

export interface MemberActionRequest extends OneWorkspace {
  action: MemberAction;
  target_user_id?: string;
  target_role?: WorkspaceRole;
  transfer_owner_to_user_id?: string;
  transfer_owner_self_after_role?: WorkspaceRole;
}

/** Team workspaces, their members and invitations. */
export const workspaceApi = {
  updateDefaultWorkspace: agentOperation<OneWorkspace>('user/workspace/update_default'),
  modifyWorkspace: agentOperation<OneWorkspace & { workspace_name: string }>('workspace/modify'),
  getWorkspaceDetail: agentOperation<OneWorkspace, { workspace_detail: WorkspaceDetail }>('workspace/detail'),
  listWorkspaceMembers: agentOperation<OneWorkspace, { members: WorkspaceMember[] }>('workspace/list_members'),
  workspaceMemberAction: agentOperation<MemberActionRequest>('workspace/member_action'),
  sendWorkspaceInvitation: agentOperation<OneWorkspace & { invitations: { email: string; role: WorkspaceRole }[] }>(
    'workspace/send_invitation',
  ),
  cancelWorkspaceInvitation: agentOperation<OneWorkspace & { email: string }>('workspace/cancel_invitation'),
};
