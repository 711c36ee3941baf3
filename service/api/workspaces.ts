import { z } from 'zod';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { InvitationStatus, WorkspaceErrorCode, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import type { Invitation, Team } from '../store/teams.ts';
import { actOnMembers, memberActionFields, mustHaveRole } from './member-action.ts';

const { OWNER, ADMIN, MEMBER } = WorkspaceRole;
const { PENDING, ACCEPTED, CANCELLED } = InvitationStatus;

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();
const isOpen = ({ status }: Invitation) => status === PENDING;

/** Those who have joined, then the open invitations. */
const listMembers = ({ members, invitations }: Team): WorkspaceMember[] => [
  ...members.map((person) => ({
    ...person,
    invitation_status: ACCEPTED,
    is_myself: person.user_id === ACCOUNT.realUserID,
  })),
  ...invitations
    .filter(isOpen)
    .map(({ email, role }) => ({ user_email: email, role, invitation_status: PENDING, is_myself: false })),
];

function invite({ members, invitations }: Team, email: string, role: WorkspaceRole): readonly Invitation[] {
  const isKnown =
    members.some((member) => isSame(member.user_email, email)) ||
    invitations.some((invitation) => isOpen(invitation) && isSame(invitation.email, email));
  if (isKnown) {
    throw new Refusal(`${email} is a member or invited already`, WorkspaceErrorCode.WORKSPACE_MEMBER_ALREADY_EXISTS);
  }
  return [...invitations, { email, role, status: PENDING, sentAt: Date.now() }];
}

export function workspaceOperations({ workspaces }: Cloud): Operations {
  const one = { workspace_id: z.int() };
  /** The team, if the user has one of the roles in it. */
  const findFor = (id: number, allowed: readonly WorkspaceRole[]) => {
    const team = workspaces.find(id);
    mustHaveRole(team.role, allowed);
    return team;
  };
  return {
    'user/workspace/update_default': post(one, ({ workspace_id: id }) => workspaces.choose(id)),
    'workspace/detail': post(one, ({ workspace_id: id }) => {
      const { members, invitations: _invitations, ...place } = workspaces.find(id);
      return { workspace_detail: { ...place, in_used_seats: members.length } };
    }),
    'workspace/list_members': post(one, ({ workspace_id: id }) => ({ members: listMembers(workspaces.find(id)) })),
    'workspace/modify': post(
      { ...one, workspace_name: z.string().trim().min(1) },
      ({ workspace_id: id, workspace_name }) => {
        findFor(id, [OWNER]);
        workspaces.change(id, () => ({ workspace_name }));
      },
    ),
    'workspace/member_action': post(memberActionFields, (request) => {
      const team = workspaces.find(request.workspace_id);
      workspaces.change(team.workspace_id, () => ({ members: actOnMembers(team, request) }));
    }),
    'workspace/send_invitation': post(
      { ...one, invitations: z.array(z.object({ email: z.email(), role: z.literal([ADMIN, MEMBER]) })).min(1) },
      ({ workspace_id: id, invitations }) => {
        findFor(id, [OWNER, ADMIN]);
        for (const { email, role } of invitations) {
          workspaces.change(id, (team) => ({ invitations: invite(team, email, role) }));
        }
      },
    ),
    'workspace/cancel_invitation': post({ ...one, email: z.string() }, ({ workspace_id: id, email }) => {
      const { invitations } = findFor(id, [OWNER, ADMIN]);
      const cancelled = invitations.find((invitation) => isOpen(invitation) && isSame(invitation.email, email));
      if (!cancelled) {
        throw new Refusal('This invitation was answered meanwhile', WorkspaceErrorCode.INVALID_TEAM_INVITE_RECORD);
      }
      const changed = invitations.map((one) => (one === cancelled ? { ...one, status: CANCELLED } : one));
      workspaces.change(id, () => ({ invitations: changed }));
    }),
  };
}
