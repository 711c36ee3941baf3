import { expect, test } from 'vitest';
import { MemberAction, WorkspaceErrorCode, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { ACCOUNT } from '../store/account-store.ts';
import { TEAMS } from '../store/teams.ts';
import { actOnMembers, type MemberActionRequest } from './member-action.ts';

const { OWNER, ADMIN, MEMBER } = WorkspaceRole;
const { LEAVE, REMOVE, CHANGE_ROLE } = MemberAction;
const { WORKSPACE_INVALID_ROLE, INVALID_TARGET_USER, TARGET_USER_REQUIRED } = WorkspaceErrorCode;
const [MARIN, JO, SELF] = ['800000000002', '800000000003', ACCOUNT.realUserID];

/** The team in which the account has the role, and who is what there afterwards, or the code of the refusal. */
const cases: [role: WorkspaceRole, request: Partial<MemberActionRequest>, outcome: Record<string, number> | number][] =
  [
    [MEMBER, { action: LEAVE }, { [MARIN]: OWNER, [JO]: MEMBER }],
    [MEMBER, { action: REMOVE, target_user_id: JO }, WORKSPACE_INVALID_ROLE],
    [ADMIN, { action: REMOVE, target_user_id: JO }, { [MARIN]: OWNER, [SELF]: ADMIN }],
    [ADMIN, { action: REMOVE, target_user_id: MARIN }, INVALID_TARGET_USER],
    [
      ADMIN,
      { action: CHANGE_ROLE, target_user_id: SELF, target_role: MEMBER },
      { [MARIN]: OWNER, [SELF]: MEMBER, [JO]: MEMBER },
    ],
    [ADMIN, { action: CHANGE_ROLE, target_user_id: JO, target_role: OWNER }, WORKSPACE_INVALID_ROLE],
    [OWNER, { action: LEAVE }, TARGET_USER_REQUIRED],
    [OWNER, { action: LEAVE, transfer_owner_to_user_id: SELF }, INVALID_TARGET_USER],
    [OWNER, { action: CHANGE_ROLE, target_role: OWNER, transfer_owner_to_user_id: JO }, WORKSPACE_INVALID_ROLE],
  ];

test.each(cases)('role %i asks for %o', (role, request, outcome) => {
  const team = TEAMS.find(({ members }) => members.some((person) => person.user_id === SELF && person.role === role))!;
  const act = () => actOnMembers(team, { workspace_id: team.workspace_id, action: MemberAction.UNKNOWN, ...request });
  if (typeof outcome === 'number') expect(act).toThrow(expect.objectContaining({ code: outcome }));
  else expect(Object.fromEntries(act().map((person) => [person.user_id, person.role]))).toEqual(outcome);
});
