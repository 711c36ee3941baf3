import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Service, startService } from '../start-service.ts';
import { signRequest, type SentRequest, TestClient } from './test-client.ts';

let service: Service;
let page: TestClient;
let right: SentRequest;

beforeAll(async () => {
  service = await startService();
  const { accessToken } = service.signIn();
  page = new TestClient(service.origin, accessToken);
  right = signRequest('POST', '/trelvo/api/v1/chat/list_chat?uid=1', { page_size: 20 }, accessToken);
});
afterAll(() => service.close());

const cases: [name: string, change: (request: SentRequest) => Partial<SentRequest>, status: number, reason: string][] =
  [
    ['all right', () => ({}), 200, ''],
    ['another body', () => ({ body: '{"page_size":21}' }), 403, '"x-signature" does not match the body'],
    ['another query', ({ url }) => ({ url: url.replace('uid=1', 'uid=2') }), 403, '"yy" does not match the address'],
    ['no time', ({ headers: { 'x-timestamp': _gone, ...headers } }) => ({ headers }), 403, '"x-timestamp" is missing'],
    [
      'time of another second',
      ({ url }) => ({ url: url.replace(/unix=\d+/, 'unix=1790000001000') }),
      403,
      'not the same second',
    ],
    [
      'milliseconds',
      ({ url }) => ({ url: url.replace(/unix=\d+/, 'unix=1790000000123') }),
      403,
      '"unix" is "1790000000123"',
    ],
    [
      'a space as %20',
      ({ url }) => ({ url: url.replace('chrome+', 'chrome%20') }),
      403,
      '"browser_name" is not form-encoded',
    ],
    ['a parameter less', ({ url }) => ({ url: url.replace('&lang=en', '') }), 403, '"lang" is missing'],
    [
      'another order',
      ({ url }) => ({ url: url.replace('&lang=en&uuid=null', '&uuid=null&lang=en') }),
      403,
      'out of order',
    ],
    ['another token', ({ headers }) => ({ headers: { ...headers, token: 'x' } }), 403, '"token" differ'],
  ];
for (const [name, change, status, reason] of cases) {
  test(name, async () => {
    const answer = await page.send({ ...right, ...change(right) });
    expect(answer.status).toBe(status);
    expect(((await answer.json()) as { base_resp: { status_msg: string } }).base_resp.status_msg).toContain(reason);
  });
}

test('without a session the texts "null" and "undefined" are signed, and only a user may ask for chats', async () => {
  const config = signRequest('GET', '/v1/api/config/web/common_config?filter=agent_config', undefined);
  expect(await (await page.send(config)).json()).toMatchObject({ statusInfo: { code: 0 }, data: { agent_config: {} } });
  expect((await page.send(signRequest('POST', '/trelvo/api/v1/chat/list_chat', {}))).status).toBe(401);
});
