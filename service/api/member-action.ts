import { z } from 'zod';
import { MemberAction, WorkspaceErrorCode, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import type { Person, Team } from '../store/teams.ts';

const { OWNER, ADMIN, MEMBER } = WorkspaceRole;

export const memberActionFields = {
  workspace_id: z.int(),
  action: z.enum(MemberAction),
  target_user_id: z.string().optional(),
  target_role: z.enum(WorkspaceRole).optional(),
  transfer_owner_to_user_id: z.string().optional(),
  transfer_owner_self_after_role: z.enum(WorkspaceRole).optional(),
};
export type MemberActionRequest = z.infer<z.ZodObject<typeof memberActionFields>>;
type Members = readonly Person[];

/** Refuses whoever has none of these roles. */
export function mustHaveRole(role: WorkspaceRole, allowed: readonly WorkspaceRole[]): void {
  if (allowed.includes(role)) return;
  throw new Refusal(
    'Your role in this workspace does not allow this any more',
    WorkspaceErrorCode.WORKSPACE_INVALID_ROLE,
  );
}

function find(members: Members, id: string | undefined): Person {
  if (!id) throw new Refusal('Choose a member first', WorkspaceErrorCode.TARGET_USER_REQUIRED);
  const person = members.find(({ user_id }) => user_id === id);
  if (!person) throw new Refusal('This person has left the workspace', WorkspaceErrorCode.WORKSPACE_USER_NOT_EXIST);
  return person;
}

/** Members whom the owner or an admin may change; an owner goes only by handing over. */
function findSubject(members: Members, id: string | undefined): Person {
  const person = find(members, id);
  if (person.role === OWNER) {
    throw new Refusal('The owner can only hand over the workspace', WorkspaceErrorCode.INVALID_TARGET_USER);
  }
  return person;
}

const withRole = (members: Members, { user_id: id }: Person, role: WorkspaceRole): Members =>
  members.map((person) => (person.user_id === id ? { ...person, role } : person));
const without = (members: Members, { user_id: id }: Person): Members => members.filter(({ user_id }) => user_id !== id);

/** The members after somebody has left, was removed, or has another role. */
export function actOnMembers({ members }: Team, request: MemberActionRequest): Members {
  const self = find(members, ACCOUNT.realUserID);
  const { action, target_user_id: target, target_role: role, transfer_owner_to_user_id: successor } = request;
  const handOver = (id: string | undefined) => withRole(members, findSubject(members, id), OWNER);

  if (action === MemberAction.LEAVE) return without(self.role === OWNER ? handOver(successor) : members, self);

  mustHaveRole(self.role, [OWNER, ADMIN]);
  if (action === MemberAction.REMOVE) return without(members, findSubject(members, target));

  if (role === OWNER) {
    mustHaveRole(self.role, [OWNER]);
    const ownRole = request.transfer_owner_self_after_role;
    if (ownRole !== ADMIN && ownRole !== MEMBER) {
      throw new Refusal('Choose your new role first', WorkspaceErrorCode.WORKSPACE_INVALID_ROLE);
    }
    return withRole(handOver(target ?? successor), self, ownRole);
  }
  if (!role) throw new Refusal('Choose a role first', WorkspaceErrorCode.WORKSPACE_INVALID_ROLE);
  return withRole(members, findSubject(members, target), role);
}
