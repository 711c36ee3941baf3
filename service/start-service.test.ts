import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { INSTANT, type Service, startService } from './start-service.ts';
import { TestClient } from './server/test-client.ts';

let dataDir: string;
let service: Service;
let page: TestClient;

async function start(pace = INSTANT) {
  service = await startService({ dataDir, pace });
  page = new TestClient(service.origin, service.signIn().accessToken);
  await page.listen();
}

async function stop() {
  page.close();
  await service.close();
}

const ended = (chatId: number, status: number, from = 0) =>
  page.heard((event) => event.chat_id === chatId && event.status_info?.status === status, from);

beforeEach(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'service-'));
  await start();
});
afterEach(async () => {
  await stop();
  await rm(dataDir, { recursive: true });
});

test('an instruction is answered in pieces, and the chat is there after a restart', async () => {
  const folder = { workspace_dir: '/home/robin/Orbisk/3', workspace_dir_should_append_chat_id: true };
  const sent = await page.post('chat/send_msg', { text: 'Plan a trip', chat_type: 2, ...folder });
  expect(sent).toMatchObject({ base_resp: { status_code: 0 }, workspace_dir: `/home/robin/Orbisk/3/${sent.chat_id}` });
  await ended(sent.chat_id, ChatStatus.Finished);

  const chunks = page.events.flatMap(({ chat_message_chunk: chunk }) => chunk ?? []);
  const last = chunks.findLast(({ msg_content: text }) => text.includes('Plan a trip'));
  const texts = chunks.filter(({ msg_id: id }) => id === last?.msg_id).map(({ msg_content: text }) => text);
  expect(texts.length).toBeGreaterThan(3);
  for (const [place, text] of texts.slice(1).entries()) expect(text.startsWith(texts[place] ?? '?')).toBe(true);
  expect(page.events.find((event) => event.agent_notify_data)?.agent_notify_data?.message).toBe(
    '{"title":"Plan a trip"}',
  );

  const before = await page.post('chat/get_chat_detail', { chat_id: sent.chat_id });
  await stop();
  await start();
  expect(await page.post('chat/get_chat_detail', { chat_id: sent.chat_id })).toEqual(before);
  expect(before.messages.at(0)).toMatchObject({ msg_id: sent.msg_id, msg_type: MessageType.User });
  expect(before.messages.map((message: ChatMessage) => message.msg_content)).toContain(last?.msg_content);
});

test('a tool call is written in pieces, too, and the last one is whole', async () => {
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: 'Use your tools', chat_type: 2 });
  await ended(chatId, ChatStatus.Finished);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  const calls = messages.flatMap(({ tool_call: call }: ChatMessage) => call ?? []);
  expect(calls.length).toBeGreaterThan(8);
  const chunks = page.events.flatMap(({ chat_message_chunk: chunk }) => chunk ?? []);
  for (const { tool_call_id: id, tool_call_args: whole } of calls) {
    const written = chunks.filter(({ tool_calls: [call] = [] }) => call?.tool_call_id === id);
    const parts = written.map(({ tool_calls: [call] = [] }) => call?.tool_call_args);
    expect(parts.every((part) => whole.startsWith(part))).toBe(true);
    expect(parts.at(-1)).toBe(whole);
    expect(written.map(({ finish }) => finish)).toEqual(parts.map((part) => part === whole));
  }
});

test('a run that the service took down with it ends as failed, and can be tried again', async () => {
  service.pace.chunkDelay = Infinity;
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: '写一篇长回答', chat_type: 2 });
  await page.heard((event) => Boolean(event.chat_message_chunk));
  await stop();
  await start();
  const { chat, messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(chat.chat_status).toBe(ChatStatus.Error);
  expect(messages.at(-1)).toMatchObject({ msg_type: MessageType.System, msg_content: expect.stringContaining('重试') });

  await page.post('chat/continue_run_agent', { chat_id: chatId });
  await ended(chatId, ChatStatus.Finished);
  const retried = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(retried.messages.map((message: ChatMessage) => message.msg_type)).toEqual([
    MessageType.User,
    MessageType.Agent,
  ]);
});

test('stopping keeps what was written and says who stopped', async () => {
  service.pace.chunkDelay = 30;
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: 'Write a long answer', chat_type: 2 });
  await page.heard((event) => (event.chat_message_chunk?.msg_content.length ?? 0) > 300);
  await page.post('chat/stop_run_agent', { chat_id: chatId });
  await ended(chatId, ChatStatus.Finished);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(messages.map((message: ChatMessage) => message.msg_type)).toEqual([
    MessageType.User,
    MessageType.Agent,
    MessageType.UserStopAgent,
  ]);
  expect(messages[1].msg_content.length).toBeGreaterThan(300);
});

test('the agent waits for an answer to its question, and takes it', async () => {
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: 'Ask me a question', chat_type: 2 });
  await ended(chatId, ChatStatus.WaitInput);
  const from = page.events.length;
  await page.post('chat/send_msg', { text: 'One day', chat_type: 2, chat_id: chatId });
  await ended(chatId, ChatStatus.Finished, from);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(messages.at(-1).msg_content).toContain('“One day”');
});

test('what a sub-agent does belongs to the call that it works for', async () => {
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: 'Ask a sub-agent', chat_type: 2 });
  await ended(chatId, ChatStatus.Finished);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  const call = messages.find(({ tool_call: made }: ChatMessage) => made?.tool_call_name.includes('Task'));
  const steps = messages.filter(({ parent_msg_id: parent }: ChatMessage) => parent === call.msg_id);
  expect(steps.at(-1).msg_content).toContain('two free berths');
  const chunks = page.events.flatMap(({ chat_message_chunk: chunk }) => chunk ?? []);
  const ofSteps = chunks.filter(({ parent_msg_id: parent }) => parent === call.msg_id);
  expect(new Set(ofSteps.map(({ msg_id: id }) => id))).toEqual(new Set(steps.map(({ msg_id: id }: ChatMessage) => id)));
});
