import type { DatabaseSync } from 'node:sqlite';
import { ChatType } from '#contract/records/chat.ts';
import { ExpertUsageMode, ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert, ExpertInstanceData } from '#contract/records/expert.ts';
import { Refusal } from '../server/operation.ts';
import { ACCOUNT } from './account-store.ts';
import type { ChatStore } from './chat-store.ts';
import { RecordStore } from './record-store.ts';

/** What the builder of an expert decides; the rest of its record is the service's. */
const SETUP_FIELDS = [
  'name',
  'description',
  'icon_url',
  'instructions_text',
  'model_option',
  'mcp_custom_configs',
  'sub_agents',
  'need_supabase',
  'envs',
] as const satisfies (keyof Expert)[];
export type ExpertSetup = Pick<Expert, (typeof SETUP_FIELDS)[number]>;

export const setupOf = (expert: ExpertSetup): ExpertSetup =>
  Object.fromEntries(SETUP_FIELDS.flatMap((field) => (field in expert ? [[field, expert[field]]] : [])));

export interface ExpertDraft {
  readonly expert: Expert;
  readonly data: ExpertInstanceData;
}

interface StoredExpert extends Omit<Expert, 'id'> {
  /** As it stands in the builder. Users of the expert get the record around it. */
  draft?: ExpertSetup;
  draftValues?: Readonly<Record<string, string>>;
  /** The values with which the account uses the expert. */
  values?: Readonly<Record<string, string>>;
}

const OFFICIAL: readonly Omit<Expert, 'id'>[] = [
  {
    name: 'Trip planner',
    description: 'Weekends that leave the afternoons free',
    instructions_text: 'Plan two stops a day, never more.\nName the ferry, and when the last one leaves.',
    view_count: 1280,
  },
  {
    name: 'Minute taker',
    description: 'Turns notes into decisions and next steps',
    instructions_text: 'List the decisions first.\nGive every next step a name and a day.',
    view_count: 940,
  },
  {
    name: 'Plain writer',
    description: 'Says it in half the words',
    instructions_text: 'Cut every word that can go.\nKeep the numbers.',
    view_count: 2105,
  },
];

/** The experts of the community and of the account, each of its own with the draft in its builder chat. */
export class ExpertStore {
  readonly #records: RecordStore<StoredExpert>;
  readonly #chats: ChatStore;

  constructor(database: DatabaseSync, chats: ChatStore) {
    this.#records = new RecordStore(database, 'expert');
    this.#chats = chats;
    if (this.#records.all().length) return;
    const traits = { creator_name: 'Orbisk', publish_status: ExpertVisibility.Published };
    for (const expert of OFFICIAL) this.#records.add({ ...expert, ...traits });
  }

  /** Newest first. */
  all(): Expert[] {
    return this.#records.all().map(shown);
  }

  find(id: number): Expert {
    return shown(this.#find(id));
  }

  /** A new draft, or a copy of an expert, in a builder chat of its own. Nobody else's values come along. */
  create(setup: ExpertSetup = {}, publish_status: ExpertVisibility = ExpertVisibility.Draft): Expert {
    const traits = { chat_type: ChatType.AgentLab, expert_usage_mode: ExpertUsageMode.Editing, isListed: false };
    const { chat_id } = this.#chats.create(traits);
    const own = { creator_name: ACCOUNT.name, publish_status, chat_id, view_count: 0 };
    const added = this.#records.add({ ...setup, ...own, draft: setup });
    this.#chats.update(chat_id, { expert_ids: [added.id] });
    return shown(added);
  }

  copy(id: number): Expert {
    return this.create(setupOf(this.find(id)), ExpertVisibility.Private);
  }

  pin(id: number, is_pinned: boolean): void {
    this.#records.save(id, { ...this.#find(id), is_pinned });
  }

  remove(id: number): void {
    const { chat_id } = this.#find(id);
    this.#records.remove(id);
    if (chat_id) this.#chats.remove(chat_id);
  }

  /** The values that the account has given for an expert's variables. */
  values(id: number): Readonly<Record<string, string>> {
    return this.#find(id).values ?? {};
  }

  setValues(id: number, values: Readonly<Record<string, string>>): void {
    this.#records.save(id, { ...this.#find(id), values: { ...this.values(id), ...values } });
  }

  draftIn(chatId: number): ExpertDraft {
    const { draft, draftValues, ...found } = this.#findDraft(chatId);
    return { expert: { ...shown(found), ...draft }, data: { environments: { ...draftValues } } };
  }

  changeDraft(chatId: number, changes: ExpertSetup, values?: Readonly<Record<string, string>>): void {
    const { id, ...stored } = this.#findDraft(chatId);
    const draftValues = values ?? stored.draftValues;
    this.#records.save(id, { ...stored, draft: { ...stored.draft, ...changes }, draftValues });
  }

  /** Users get the expert as its draft stands now. */
  publish(chatId: number, publish_status: ExpertVisibility): Expert {
    const { id, ...stored } = this.#findDraft(chatId);
    const published = {
      ...stored,
      ...stored.draft,
      publish_status,
      values: { ...stored.values, ...stored.draftValues },
    };
    this.#records.save(id, published);
    return this.find(id);
  }

  /** Whether the community has another expert that says and does the same. */
  hasEqual({ id, ...expert }: Expert): boolean {
    const essence = ({ name, description, instructions_text: text }: ExpertSetup) =>
      JSON.stringify([name, description, text ?? '']);
    return this.#records
      .all()
      .some(
        (other) =>
          other.id !== id && other.publish_status === ExpertVisibility.Published && essence(other) === essence(expert),
      );
  }

  #find(id: number): StoredExpert & { readonly id: number } {
    const found = this.#records.find(id);
    if (!found) throw new Refusal('There is no such expert');
    return found;
  }

  #findDraft(chatId: number): StoredExpert & { readonly id: number } {
    const found = this.#records.all().find(({ chat_id }) => chat_id === chatId);
    if (!found) throw new Refusal('No expert is built in this chat');
    return found;
  }
}

/** The record that pages get. An expert that was never published is known by its draft. */
function shown({ draft, draftValues: _draft, values: _own, ...expert }: StoredExpert & { id: number }): Expert {
  return expert.publish_status === ExpertVisibility.Draft ? { ...expert, ...draft } : expert;
}
