import { afterEach, beforeEach, expect, test } from 'vitest';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { ExpertUsageMode, ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { TestClient } from '../server/test-client.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';

let service: Service;
let page: TestClient;

beforeEach(async () => {
  service = await startService({ pace: INSTANT });
  page = new TestClient(service.origin, service.signIn().accessToken);
  await page.listen();
});
afterEach(async () => {
  page.close();
  await service.close();
});

/** Sends a message and waits for the end of the agent's turn; the last words of the agent. */
async function tell(text: string, more: object): Promise<{ chatId: number; answer: string }> {
  const from = page.events.length;
  const { chat_id: chatId } = await page.post('chat/send_msg', { text, chat_type: ChatType.AgentLab, ...more });
  await page.heard((event) => event.chat_id === chatId && event.status_info?.status === ChatStatus.Finished, from);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  return { chatId, answer: messages.at(-1).msg_content };
}

const builder = (chat_id: number) => ({ chat_id, expert_usage_mode: ExpertUsageMode.Editing });

test('the agent fills in a draft and changes it; those who use the expert notice when it is published', async () => {
  const { draft_chat_id: chat_id } = await page.post('chat/new_expert_creation', {});
  await tell('Create an expert that reviews contracts', builder(chat_id));
  const { expert } = await page.post('expert/get_draft', { chat_id });
  expect(expert).toMatchObject({ name: 'Contract expert', publish_status: ExpertVisibility.Draft, chat_id });
  expect(expert.instructions_text).toContain('reviews contracts');
  expect(expert.sub_agents).toHaveLength(1);
  await page.post('expert/create_by_draft', { chat_id, status: ExpertVisibility.Private });

  await tell('Call it Clause checker', builder(chat_id));
  const using = { expert_ids: [expert.id], expert_usage_mode: ExpertUsageMode.Using };
  const trying = { ...using, expert_usage_mode: ExpertUsageMode.DraftUsing };
  expect((await tell('Hello', using)).answer).toContain('**Contract expert** here');
  const trial = await tell('Hello', trying);
  expect(trial.answer).toContain('**Clause checker** here');
  await page.post('expert/create_by_draft', { chat_id, status: ExpertVisibility.Published });
  expect((await page.post('expert/get', { id: expert.id })).expert_item.name).toBe('Clause checker');

  const { chats } = await page.post('chat/list_chat', {});
  const listed = chats.map((chat: { chat_id: number }) => chat.chat_id);
  expect(listed).toHaveLength(1);
  expect(listed).not.toContain(trial.chatId);
});

test('a copy has a draft of its own and none of the values; for everyone it must differ', async () => {
  const { draft_chat_id: chat_id } = await page.post('chat/new_expert_creation', {});
  const data = { environments: { LAW_KEY: 'secret-1' } };
  await page.post('expert/update_draft', { chat_id, expert: { name: 'Clerk', envs: ['LAW_KEY'] }, data });
  const { expert } = await page.post('expert/create_by_draft', { chat_id, status: ExpertVisibility.Published });
  const own = await page.post('expert/get', { id: expert.id, check_element_status: true });
  expect(own.env_statuses).toMatchObject([{ name: 'LAW_KEY', status_code: 'success' }]);

  const { expert_item: copy }: { expert_item: Expert } = await page.post('expert/copy', { expert_id: expert.id });
  const needs = await page.post('expert/get', { id: copy.id, check_element_status: true });
  const draft = await page.post('expert/get_draft', { chat_id: copy.chat_id });
  expect(needs.env_statuses).toMatchObject([{ name: 'LAW_KEY', status_code: 'not_configured' }]);
  expect(JSON.stringify([copy, needs, draft, own.expert_item])).not.toContain('secret-1');

  expect((await page.post('expert/check_duplicate', { expert_id: copy.id })).has_duplicate).toBe(true);
  const toEveryone = { chat_id: copy.chat_id, status: ExpertVisibility.Published };
  await expect(page.post('expert/create_by_draft', toEveryone)).rejects.toThrow('exists already');
  await page.post('expert/update_draft', { chat_id: copy.chat_id, expert: { name: 'Other clerk' } });
  await page.post('expert/create_by_draft', toEveryone);
  expect((await page.post('expert/get', { id: expert.id })).expert_item.name).toBe('Clerk');
});
