import { z } from 'zod';
import type { Workspace, WorkspaceDetail, WorkspaceMember } from '#contract/records/workspace.ts';
import {
  InvitationStatus,
  WorkspaceErrorCode,
  WorkspaceRole,
  WorkspaceType,
} from '#contract/records/workspace-codes.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';

export const PERSONAL_WORKSPACE: Workspace = {
  workspace_id: 0,
  workspace_name: 'Personal',
  workspace_type: WorkspaceType.PERSONAL,
  role: WorkspaceRole.OWNER,
  selected: true,
};

const { workspace_id, workspace_name, role } = PERSONAL_WORKSPACE;
const DETAIL: WorkspaceDetail = { workspace_id, workspace_name, role, in_used_seats: 1 };
const MEMBERS: readonly WorkspaceMember[] = [
  {
    user_id: ACCOUNT.realUserID,
    user_name: ACCOUNT.name,
    user_email: ACCOUNT.email,
    role,
    invitation_status: InvitationStatus.ACCEPTED,
    is_myself: true,
  },
];

function requireOwn(id: number): void {
  if (id !== workspace_id) throw new Refusal('There is no such workspace', WorkspaceErrorCode.WORKSPACE_NOT_FOUND);
}

export const workspaceOperations: Operations = {
  'workspace/detail': post({ workspace_id: z.int() }, (body) => {
    requireOwn(body.workspace_id);
    return { workspace_detail: DETAIL };
  }),
  'workspace/list_members': post({ workspace_id: z.int() }, (body) => {
    requireOwn(body.workspace_id);
    return { members: MEMBERS };
  }),
};
