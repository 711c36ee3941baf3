import type { DatabaseSync } from 'node:sqlite';
import type { Workspace } from '#contract/records/workspace.ts';
import { WorkspaceErrorCode, WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import { Refusal } from '../server/operation.ts';
import { ACCOUNT } from './account-store.ts';
import { RecordStore } from './record-store.ts';
import { myself, type Team, TEAMS } from './teams.ts';

/** The user alone. */
const PERSONAL: Team = {
  workspace_id: 0,
  workspace_name: 'Personal',
  members: [myself(WorkspaceRole.OWNER)],
  invitations: [],
};

interface Workspaces {
  /** The one that the account's clients work in. */
  readonly current: number;
  readonly teams: readonly Team[];
}

const roleIn = ({ members }: Team) => members.find(({ user_id: id }) => id === ACCOUNT.realUserID)?.role;

/** The workspaces of the account. */
export class WorkspaceStore {
  readonly #records: RecordStore<Workspaces>;

  constructor(database: DatabaseSync) {
    this.#records = new RecordStore(database, 'workspaces');
  }

  /** Refuses when the user was removed from the team that is still open. */
  get currentId(): number {
    return this.find(this.#read().current).workspace_id;
  }

  all(): Workspace[] {
    const { current, teams } = this.#read();
    return [PERSONAL, ...teams]
      .filter((team) => roleIn(team) || team.workspace_id === current)
      .map((team) => ({
        workspace_id: team.workspace_id,
        workspace_name: team.workspace_name,
        workspace_type: team === PERSONAL ? WorkspaceType.PERSONAL : WorkspaceType.TEAM,
        role: roleIn(team),
        selected: team.workspace_id === current,
      }));
  }

  /** A workspace of the user, with their own role in it. */
  find(id: number): Team & { readonly role: WorkspaceRole } {
    const { current, teams } = this.#read();
    const team = [PERSONAL, ...teams].find(({ workspace_id }) => workspace_id === id);
    const role = team && roleIn(team);
    if (team && role) return { ...team, role };
    if (id === current)
      throw new Refusal('You are no longer in this workspace', WorkspaceErrorCode.USER_NOT_IN_WORKSPACE);
    throw new Refusal('There is no such workspace', WorkspaceErrorCode.WORKSPACE_NOT_FOUND);
  }

  choose(id: number): void {
    this.#records.replace({ ...this.#read(), current: this.find(id).workspace_id });
  }

  get teams(): readonly Team[] {
    return this.#read().teams;
  }

  change(id: number, change: (team: Team) => Partial<Team>): void {
    const { current, teams } = this.#read();
    const changed = teams.map((team) => (team.workspace_id === id ? { ...team, ...change(team) } : team));
    this.#records.replace({ current, teams: changed });
  }

  /** As when an owner removes the user from the team. */
  lose(id: number): void {
    this.change(id, ({ members }) => ({ members: members.filter(({ user_id }) => user_id !== ACCOUNT.realUserID) }));
  }

  #read(): Workspaces {
    return this.#records.all()[0] ?? { current: PERSONAL.workspace_id, teams: TEAMS };
  }
}
