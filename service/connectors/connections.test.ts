import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { McpConnectionStatus, McpServerSource } from '#contract/records/connector.ts';
import { TestClient } from '../server/test-client.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';

let service: Service;
let page: TestClient;

// Both sides load with the first call, and that has a limit which a busy machine would need for loading alone.
beforeAll(() => Promise.all([import('./mcp-client.ts'), import('./hosted-servers.ts')]));
beforeEach(async () => {
  service = await startService({ pace: INSTANT });
  page = new TestClient(service.origin, service.signIn().accessToken);
});
afterEach(async () => {
  page.close();
  await service.close();
});

const add = (base_url: string, server_name = 'mine') =>
  page.post('mcp/add_or_edit_server', { server_name, base_url, mcp_server_type: McpServerSource.UserCustomized });
const callback_url = 'http://127.0.0.1:1/oauthCallback';
const connect = (server_id: number) => page.post('mcp/oauth_authorization', { server_id, callback_url });
const status = async () => (await page.post('mcp/list_added_server', {})).servers[0].status;

/** Goes the way of the user who allows it: the page's button leads back with a code. */
async function allow(address: string): Promise<{ code: string; state: string }> {
  const page = await (await fetch(address)).text();
  const back = /id="allow" href="([^"]+)"/.exec(page)?.[1]?.replaceAll('&#38;', '&') ?? '';
  expect(back).toContain(callback_url);
  return Object.fromEntries(new URL(back).searchParams) as { code: string; state: string };
}

test('an open server is connected at once', async () => {
  const { info } = await add(`${service.origin}/mcp/tides`);
  expect(await connect(info.server_id)).toMatchObject({ need_oauth: false });
  expect(await status()).toBe(McpConnectionStatus.CONNECTED);
});

test('a code works once, for its server and state', async () => {
  const { info } = await add(`${service.origin}/mcp/ferries`);
  const asked = await connect(info.server_id);
  expect(asked).toMatchObject({ need_oauth: true });
  expect(await status()).toBe(McpConnectionStatus.ADDED);

  const answer = await allow(asked.auth_url);
  const finish = (fields: object) => page.post('mcp/oauth_callback', { ...info, ...answer, ...fields });
  await expect(finish({ state: 'of another' })).rejects.toThrow('another sign-in');
  await finish({});
  expect(await status()).toBe(McpConnectionStatus.CONNECTED);
  await expect(finish({})).rejects.toThrow('another sign-in');
  expect(await connect(info.server_id)).toMatchObject({ need_oauth: false });
});

test('an address without a server behind it is an expected failure', async () => {
  await expect(add('file:///etc/passwd')).rejects.toThrow('must begin with http');
  const { info } = await add(`${service.origin}/assets/avatar.svg`);
  await expect(connect(info.server_id)).rejects.toThrow('cannot be reached');
  expect(await status()).toBe(McpConnectionStatus.DISCONNECTED);
});
