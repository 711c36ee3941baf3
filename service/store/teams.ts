import { InvitationStatus, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { ACCOUNT } from './account-store.ts';

export interface Person {
  readonly user_id: string;
  readonly user_name: string;
  readonly user_email: string;
  readonly role: WorkspaceRole;
}

export interface Invitation {
  readonly email: string;
  readonly role: WorkspaceRole;
  readonly status: InvitationStatus;
  /** Milliseconds. */
  readonly sentAt: number;
}

export interface Team {
  readonly workspace_id: number;
  readonly workspace_name: string;
  readonly members: readonly Person[];
  /** All that were ever sent, the answered ones too. */
  readonly invitations: readonly Invitation[];
}

const person = (user_id: string, user_name: string, user_email: string, role: WorkspaceRole): Person => ({
  user_id,
  user_name,
  user_email,
  role,
});
export const myself = (role: WorkspaceRole): Person => person(ACCOUNT.realUserID, ACCOUNT.name, ACCOUNT.email, role);

const invitation = (email: string, role: WorkspaceRole): Invitation => ({
  email,
  role,
  status: InvitationStatus.PENDING,
  sentAt: 0,
});

const { OWNER, ADMIN, MEMBER } = WorkspaceRole;
const marin = (role: WorkspaceRole) => person('800000000002', 'Marin Vale', 'marin.vale@example.com', role);
const jo = person('800000000003', 'Jo Lindqvist', 'jo.lindqvist@example.com', MEMBER);
/** Another person of that name. */
const otherJo = person('800000000004', 'Jo Lindqvist', 'jo.l@example.org', MEMBER);

/** The account has each of the roles in one of them. */
export const TEAMS: readonly Team[] = [
  {
    workspace_id: 410_000_000_001,
    workspace_name: 'Harbour Studio',
    members: [myself(OWNER), marin(ADMIN), jo, otherJo],
    invitations: [invitation('sam.okafor@example.com', MEMBER)],
  },
  {
    workspace_id: 410_000_000_002,
    workspace_name: 'Tide Lab',
    members: [marin(OWNER), myself(ADMIN), jo],
    invitations: [invitation('noor.haddad@example.com', ADMIN)],
  },
  {
    workspace_id: 410_000_000_003,
    workspace_name: 'North Pier Press',
    members: [marin(OWNER), jo, myself(MEMBER)],
    invitations: [],
  },
];
