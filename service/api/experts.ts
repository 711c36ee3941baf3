import { z } from 'zod';
import { ChatType } from '#contract/records/chat.ts';
import { ExpertSortType, ExpertUsageMode, ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import { RecordStore } from '../store/record-store.ts';

type ExpertFields = Omit<Expert, 'id'>;

const FIRST_EXPERTS: readonly ExpertFields[] = [
  { name: 'Trip planner', description: 'Weekends that leave the afternoons free', view_count: 1280 },
  { name: 'Minute taker', description: 'Turns notes into decisions and next steps', view_count: 940 },
  { name: 'Plain writer', description: 'Says it in half the words', view_count: 2105 },
];

export function expertOperations({ database, chats }: Cloud): Operations {
  const experts = new RecordStore<ExpertFields>(database, 'expert');
  if (!experts.all().length) {
    const traits = { creator_name: 'Orbisk', publish_status: ExpertVisibility.Published };
    for (const expert of FIRST_EXPERTS) experts.add({ ...expert, ...traits });
  }
  const find = (id: number) => {
    const found = experts.find(id);
    if (!found) throw new Refusal('There is no such expert');
    return found;
  };
  const order = (sort: number | null | undefined) => (one: Expert, other: Expert) => {
    if (sort === ExpertSortType.CreateTimeAsc) return one.id - other.id;
    if (sort === ExpertSortType.CreateTimeDesc) return other.id - one.id;
    return (other.view_count ?? 0) - (one.view_count ?? 0);
  };

  const listExperts = post(
    {
      page_size: z.int().positive().default(20),
      publish_statuses: z.array(z.int()).nullish(),
      sort_type: z.int().nullish(),
      next_token: z.string().nullish(),
    },
    (body) => {
      const { publish_statuses: statuses } = body;
      // Only the store's list asks for published ones alone; any other is the user's own.
      const isStore = statuses?.length === 1 && statuses[0] === ExpertVisibility.Published;
      const listed = experts
        .all()
        .filter((expert) => isStore || expert.creator_name === ACCOUNT.name)
        .filter((expert) => !statuses || statuses.includes(expert.publish_status ?? ExpertVisibility.Draft))
        .toSorted(order(body.sort_type));
      const start = Number(body.next_token || 0);
      const end = start + body.page_size;
      const hasMore = end < listed.length;
      return { expert_items: listed.slice(start, end), has_more: hasMore, next_token: hasMore ? String(end) : '' };
    },
  );

  return {
    'expert/list': listExperts,
    'expert/list_for_homepage': listExperts,
    'expert/list_pinned': post({}, () => ({ expert_items: experts.all().filter((expert) => expert.is_pinned) })),
    'expert/get': post({ id: z.int() }, (body) => ({ expert_item: find(body.id) })),
    'expert/pin': post({ expert_id: z.int(), is_pinned: z.boolean() }, (body) =>
      experts.save(body.expert_id, { ...find(body.expert_id), is_pinned: body.is_pinned }),
    ),
    'expert/copy': post({ expert_id: z.int() }, (body) => {
      const { id: _id, ...expert } = find(body.expert_id);
      const own = {
        creator_name: ACCOUNT.name,
        publish_status: ExpertVisibility.Private,
        is_pinned: false,
        view_count: 0,
      };
      return { expert_item: experts.add({ ...expert, ...own }) };
    }),
    'expert/delete': post({ expert_id: z.int() }, (body) => {
      if (find(body.expert_id).creator_name !== ACCOUNT.name)
        throw new Refusal('Only its creator can delete an expert');
      experts.remove(body.expert_id);
    }),
    'chat/new_expert_creation': post({ expert_id: z.int().nullish() }, (body) => {
      const { id: _id, ...before } = body.expert_id ? find(body.expert_id) : { id: 0, name: '' };
      const chat = chats.create({
        chat_type: ChatType.AgentLab,
        expert_usage_mode: ExpertUsageMode.Editing,
        isListed: false,
      });
      const draft = { creator_name: ACCOUNT.name, publish_status: ExpertVisibility.Draft, chat_id: chat.chat_id };
      const expert = experts.add({ ...before, ...draft });
      chats.update(chat.chat_id, { expert_ids: [expert.id] });
      return { draft_chat_id: chat.chat_id };
    }),
    'expert/get_draft': post({ chat_id: z.int() }, (body) => {
      const expert = experts.all().find((one) => one.chat_id === body.chat_id);
      if (!expert) throw new Refusal('No expert is built in this chat');
      return { expert, data: { environments: {} } };
    }),
  };
}
