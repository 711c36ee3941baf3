import { z } from 'zod';
import { InvitationStatus, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { get, type Operations, post } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import type { Invitation, Team } from '../store/teams.ts';
import type { WorkspaceStore } from '../store/workspace-store.ts';
import { escapeHtml, page } from './page.ts';

const { PENDING, ACCEPTED, REJECTED, CANCELLED } = InvitationStatus;

const ROLES: Readonly<Record<WorkspaceRole, string>> = {
  [WorkspaceRole.OWNER]: 'owner',
  [WorkspaceRole.ADMIN]: 'admin',
  [WorkspaceRole.MEMBER]: 'member',
};
const ENDINGS: Readonly<Partial<Record<InvitationStatus, string>>> = {
  [ACCEPTED]: 'Accepted',
  [REJECTED]: 'Refused',
  [CANCELLED]: 'Cancelled',
};

function mail({ workspace_id: id, workspace_name: team }: Team, { email, role, status }: Invitation): string {
  const answers = `<form method="post">
    <input type="hidden" name="workspace_id" value="${id}"><input type="hidden" name="email" value="${escapeHtml(email)}">
    <button name="answer" value="accept">Accept</button><button class="plain" name="answer" value="refuse">Refuse</button>
  </form>`;
  return `<section><h2>${escapeHtml(email)}</h2>
    <p>${ACCOUNT.name} invites you to join ${escapeHtml(team)} as ${ROLES[role]}.</p>
    ${status === PENDING ? answers : `<p class="quiet">${ENDINGS[status]}</p>`}</section>`;
}

/** "sam.okafor@example.com" belongs to Sam Okafor. */
const nameOf = (email: string) =>
  email
    .replace(/@.*/, '')
    .split(/[._-]+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');

/** The mails that the service "sent": whoever develops the client answers them for the invited. */
export function mailPages(workspaces: WorkspaceStore): readonly Operations[] {
  const answer = (id: number, email: string, status: InvitationStatus) =>
    workspaces.change(id, ({ members, invitations }) => {
      const open = invitations.find((invitation) => invitation.email === email && invitation.status === PENDING);
      if (!open) return {};
      const person = { user_id: `8${Date.now()}`, user_name: nameOf(email), user_email: email, role: open.role };
      return {
        members: status === ACCEPTED ? [...members, person] : members,
        invitations: invitations.map((invitation) => (invitation === open ? { ...open, status } : invitation)),
      };
    });
  const list = () => {
    const sent = workspaces.teams.flatMap((team) => team.invitations.map((invitation) => ({ team, invitation })));
    const mails = sent
      .toSorted((one, other) => other.invitation.sentAt - one.invitation.sentAt)
      .map(({ team, invitation }) => mail(team, invitation));
    return page('Mails', `<h1>Mails</h1>${mails.join('')}`, { wide: true });
  };
  return [
    { '/mails': get(list, 'open') },
    {
      '/mails': post(
        { workspace_id: z.coerce.number(), email: z.string(), answer: z.enum(['accept', 'refuse']) },
        ({ workspace_id: id, email, answer: given }) => {
          answer(id, email, given === 'accept' ? ACCEPTED : REJECTED);
          return list();
        },
        'open',
      ),
    },
  ];
}
