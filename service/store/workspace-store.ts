import type { DatabaseSync } from 'node:sqlite';
import type { Workspace } from '#contract/records/workspace.ts';
import { WorkspaceErrorCode, WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import { Refusal } from '../server/operation.ts';
import { RecordStore } from './record-store.ts';

type Place = Required<Omit<Workspace, 'selected'>>;

const team = (workspace_id: number, workspace_name: string, role: WorkspaceRole): Place => ({
  workspace_id,
  workspace_name,
  workspace_type: WorkspaceType.TEAM,
  role,
});

/** Where the account belongs: to itself, and to a team in each of the roles. */
const PLACES: readonly Place[] = [
  { workspace_id: 0, workspace_name: 'Personal', workspace_type: WorkspaceType.PERSONAL, role: WorkspaceRole.OWNER },
  team(410_000_000_001, 'Harbour Studio', WorkspaceRole.OWNER),
  team(410_000_000_002, 'Tide Lab', WorkspaceRole.ADMIN),
  team(410_000_000_003, 'North Pier Press', WorkspaceRole.MEMBER),
];

interface Choice {
  readonly current: number;
  /** Teams that have removed the user. */
  readonly lost: readonly number[];
}

/** The workspaces of the account, and the one that its clients work in. */
export class WorkspaceStore {
  readonly #choices: RecordStore<Choice>;

  constructor(database: DatabaseSync) {
    this.#choices = new RecordStore(database, 'workspace_choice');
  }

  /** Refuses when the user was removed from the team that is still open. */
  get currentId(): number {
    const { current, lost } = this.#read();
    if (lost.includes(current)) {
      throw new Refusal('You are no longer in this workspace', WorkspaceErrorCode.USER_NOT_IN_WORKSPACE);
    }
    return current;
  }

  all(): Workspace[] {
    const { current, lost } = this.#read();
    return PLACES.map((place) => ({ ...place, selected: place.workspace_id === current })).filter(
      ({ workspace_id: id, selected }) => selected || !lost.includes(id),
    );
  }

  find(id: number): Place {
    const place = PLACES.find(({ workspace_id }) => workspace_id === id);
    if (!place || this.#read().lost.includes(id)) {
      throw new Refusal('There is no such workspace', WorkspaceErrorCode.WORKSPACE_NOT_FOUND);
    }
    return place;
  }

  choose(id: number): void {
    this.#write({ current: this.find(id).workspace_id });
  }

  /** As when an owner removes the user from the team. */
  lose(id: number): void {
    this.#write({ lost: [...this.#read().lost, id] });
  }

  #read(): Choice {
    return this.#choices.all()[0] ?? { current: 0, lost: [] };
  }

  #write(change: Partial<Choice>): void {
    const [stored] = this.#choices.all();
    if (stored) this.#choices.save(stored.id, { ...this.#read(), ...change });
    else this.#choices.add({ ...this.#read(), ...change });
  }
}
