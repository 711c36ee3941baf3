import { z } from 'zod';
import { ExpertSortType, ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import { type ExpertSetup, setupOf } from '../store/expert-store.ts';
import { checkNeeds, connectorsOf, describeConnectors } from './expert-needs.ts';

const ALREADY_EXISTS = 1400010441;

const oneExpert = { expert_id: z.int() };
const oneDraft = { chat_id: z.int() };
const values = z.record(z.string(), z.string());

function inOrder(sort: number | null | undefined) {
  return (one: Expert, other: Expert) => {
    if (sort === ExpertSortType.CreateTimeAsc) return one.id - other.id;
    if (sort === ExpertSortType.CreateTimeDesc) return other.id - one.id;
    return (other.view_count ?? 0) - (one.view_count ?? 0);
  };
}

export function expertOperations(cloud: Cloud): Operations {
  const { agent, experts } = cloud;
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
        .toSorted(inOrder(body.sort_type));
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
    'expert/get': post({ id: z.int(), check_element_status: z.boolean().nullish() }, (body) => {
      const expert = experts.find(body.id);
      const needs = body.check_element_status ? checkNeeds(expert, cloud) : {};
      return { expert_item: { ...expert, mcp_custom_configs_complete_set: connectorsOf(expert) }, ...needs };
    }),
    'expert/pin': post({ ...oneExpert, is_pinned: z.boolean() }, (body) => experts.pin(body.expert_id, body.is_pinned)),
    'expert/copy': post(oneExpert, (body) => ({ expert_item: experts.copy(body.expert_id) })),
    'expert/delete': post(oneExpert, async (body) => {
      const { creator_name: creator, chat_id: chatId } = experts.find(body.expert_id);
      if (creator !== ACCOUNT.name) throw new Refusal('Only its creator can delete an expert');
      if (chatId) await agent.abandon(chatId);
      experts.remove(body.expert_id);
    }),
    'expert/upsert_instance': post({ ...oneExpert, data: z.looseObject({ environments: values }) }, (body) =>
      experts.setValues(body.expert_id, body.data.environments),
    ),

    'chat/new_expert_creation': post({}, () => ({ draft_chat_id: experts.create().chat_id })),
    'expert/get_draft': post(oneDraft, (body) => experts.draftIn(body.chat_id)),
    'expert/update_draft': post(
      { ...oneDraft, expert: z.looseObject({}), data: z.looseObject({ environments: values.optional() }).nullish() },
      (body) => {
        const setup = describeConnectors(setupOf(body.expert as ExpertSetup), cloud);
        experts.changeDraft(body.chat_id, setup, body.data?.environments);
      },
    ),
    'expert/check_duplicate': post({ expert_id: z.int().optional(), chat_id: z.int().optional() }, (body) => {
      // Of an expert that is being edited counts what it would become.
      const chatId = body.chat_id ?? (body.expert_id && experts.find(body.expert_id).chat_id);
      return { has_duplicate: Boolean(chatId && experts.hasEqual(experts.draftIn(chatId).expert)) };
    }),
    'expert/create_by_draft': post({ ...oneDraft, status: z.enum(ExpertVisibility) }, (body) => {
      const { expert } = experts.draftIn(body.chat_id);
      const isForEveryone = body.status === ExpertVisibility.Published;
      if (isForEveryone && experts.hasEqual(expert)) throw new Refusal('This expert exists already', ALREADY_EXISTS);
      return { expert: experts.publish(body.chat_id, body.status) };
    }),
  };
}
