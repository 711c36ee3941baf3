import { z } from 'zod';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { InvitationStatus, WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';

const colleague = (user_id: string, user_name: string, role: WorkspaceRole): WorkspaceMember => ({
  user_id,
  user_name,
  user_email: `${user_name.toLowerCase().replace(' ', '.')}@example.com`,
  role,
  invitation_status: InvitationStatus.ACCEPTED,
  is_myself: false,
});

/** A team whose owner the user isn't has another one. */
function membersOf({ role, workspace_type: type }: ReturnType<Cloud['workspaces']['find']>): WorkspaceMember[] {
  const self = { ...colleague(ACCOUNT.realUserID, ACCOUNT.name, role), user_email: ACCOUNT.email, is_myself: true };
  if (type === WorkspaceType.PERSONAL) return [self];
  const owner = role === WorkspaceRole.OWNER ? WorkspaceRole.ADMIN : WorkspaceRole.OWNER;
  return [
    self,
    colleague('800000000002', 'Marin Vale', owner),
    colleague('800000000003', 'Jo Lindqvist', WorkspaceRole.MEMBER),
  ];
}

export function workspaceOperations({ workspaces }: Cloud): Operations {
  const one = { workspace_id: z.int() };
  return {
    'user/workspace/update_default': post(one, ({ workspace_id: id }) => workspaces.choose(id)),
    'workspace/detail': post(one, ({ workspace_id: id }) => {
      const { workspace_type: _type, ...place } = workspaces.find(id);
      return { workspace_detail: { ...place, in_used_seats: membersOf(workspaces.find(id)).length } };
    }),
    'workspace/list_members': post(one, ({ workspace_id: id }) => ({ members: membersOf(workspaces.find(id)) })),
  };
}
