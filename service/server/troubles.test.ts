import { afterEach, beforeEach, expect, test } from 'vitest';
import { AgentEventType } from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';
import { signRequest, TestClient } from './test-client.ts';
import type { Trouble } from './troubles.ts';

let service: Service;
let token: string;
let page: TestClient;

beforeEach(async () => {
  service = await startService({ pace: INSTANT });
  token = service.signIn().accessToken;
  page = new TestClient(service.origin, token);
});
afterEach(() => service.close());

const list = () => page.send(signRequest('POST', '/trelvo/api/v1/chat/list_chat', {}, token));

const cases: [trouble: Trouble, status: number, text: string][] = [
  [503, 503, '"status_code":503'],
  ['html', 200, '<!doctype html>'],
  [{ status_code: 30700, status_msg: 'https://example.com' }, 200, '"status_code":30700'],
  [{ code: 1000048 }, 200, '"statusInfo":{"code":1000048'],
];
for (const [trouble, status, text] of cases) {
  test(`one request meets ${JSON.stringify(trouble)}, the next does not`, async () => {
    service.plan({ path: 'chat/list_chat', trouble });
    const answer = await list();
    expect([answer.status, await answer.text()]).toEqual([status, expect.stringContaining(text)]);
    expect(await (await list()).json()).toMatchObject({ base_resp: { status_code: 0 }, chats: [] });
  });
}

test('a lost answer is one whose operation happened', async () => {
  service.plan({ path: 'chat/send_msg', trouble: 'half json' });
  const sent = signRequest('POST', '/trelvo/api/v1/chat/send_msg', { text: 'Hello', chat_type: 2 }, token);
  await expect((await page.send(sent)).json()).rejects.toThrow();
  expect((await page.post('chat/list_chat')).chats).toHaveLength(1);
});

test('a cut drops the pages, and they are back after the outage with nothing lost', async () => {
  await page.listen();
  const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' });
  const { ended } = service.stream({ chat_id: chatId, text: 'high and low '.repeat(40), rate: 200, characters: 5 });
  await page.heard((event) => (event.chat_message_chunk?.msg_content.length ?? 0) > 50);
  service.cut(Infinity);
  await expect(page.listen()).rejects.toThrow();
  await expect(list()).rejects.toThrow();
  service.cut();
  await page.listen();
  await ended;
  // On a busy machine the text may have ended during the outage, unheard.
  service.push({ type: AgentEventType.AgentStatus, chat_id: chatId, status_info: { status: ChatStatus.Paused } });
  await page.heard((event) => event.status_info?.status === ChatStatus.Paused);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(messages[0].msg_content).toBe('high and low '.repeat(40));
});

test('web sites of others reach nothing, and pages of this machine do not steer the service', async () => {
  const ask = (headers: Record<string, string>) =>
    fetch(`${service.origin}/__control/sign-in`, { method: 'POST', headers, body: '{}' });
  const answers = await Promise.all([
    ask({ origin: 'https://example.com' }),
    ask({ origin: service.origin, 'sec-fetch-site': 'same-origin' }),
    ask({}),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([403, 403, 200]);
});
