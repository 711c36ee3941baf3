import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';
import { formatLogData } from '#main/utils/format-log-data.ts';
import { logger } from '#main/utils/logger.ts';
import { handleProxyFetch } from './proxy-fetch.ts';

vi.mock('electron', async () => {
  const runtime = '#runtime/desktop/client-request.ts';
  const { ClientRequest } = (await import(runtime)) as { ClientRequest: new (options: object) => object };
  return { net: { request: (options: object) => new ClientRequest(options) }, app: { userAgentFallback: 'Browser/1' } };
});
vi.mock('#main/config/env.ts', () => ({ isTest: true }));
const serviceSettings = vi.hoisted(() => ({ apiOrigin: '', siteOrigin: '' }));
vi.mock('#main/config/service.ts', () => ({ serviceSettings }));
vi.mock('#main/modules/store/settings-store.ts', () => ({ getDesktopConfig: () => ({ swimLaneName: 'blue' }) }));

/** Answers what its address asks for, else what it was sent. */
const server = createServer((request, response) => {
  const { pathname, searchParams } = new URL(request.url!, 'http://service');
  const status = Number(searchParams.get('status') ?? 200);
  if (pathname === '/silent') return;
  response.writeHead(status, { 'content-type': searchParams.get('type') ?? 'application/json; charset=utf-8' });
  if (searchParams.has('body')) {
    response.end(searchParams.get('body'));
    return;
  }
  const chunks: Buffer[] = [];
  request.on('data', (chunk: Buffer) => chunks.push(chunk));
  request.on('end', () => {
    const body = Buffer.concat(chunks).toString();
    response.end(JSON.stringify({ method: request.method, headers: request.headers, body }));
  });
});
let origin = '';
beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const proxyFetch = (path: string, options: Partial<ProxyFetchOptions> = {}) =>
  handleProxyFetch({ url: origin + path, ...options });

const sent: [options: Partial<ProxyFetchOptions>, method: string, body: string][] = [
  [{ method: 'post', body: '{"a":1}' }, 'POST', '{"a":1}'],
  [{ body: '{"a":1}' }, 'GET', ''],
  [{ method: 'GET', body: '{"a":1}' }, 'GET', ''],
];
for (const [options, method, body] of sent) {
  test(`${JSON.stringify(options)} goes out as ${method} with "${body}"`, async () => {
    const { data } = await proxyFetch('/', options);
    expect({ ...(data as { method: string }), headers: undefined }).toEqual({ method, body });
  });
}

test('a caller may replace the headers of a browser, but not those of the test lane', async () => {
  const headers = { 'User-Agent': 'Mine', lane: 'red', token: 'abc' };
  const { data } = await proxyFetch('/', { headers });
  expect(data).toMatchObject({
    headers: { 'user-agent': 'Mine', lane: 'blue', bedrock_lane: 'blue', token: 'abc', origin, referer: `${origin}/` },
  });
});

const answers: [query: string, options: Partial<ProxyFetchOptions>, result: Partial<ProxyFetchResult>][] = [
  ['body={"a":1}', {}, { ok: true, status: 200, data: { a: 1 } }],
  ['body={"a":', {}, { ok: true, data: '{"a":' }],
  ['body=', {}, { ok: true, data: '' }],
  ['body=<p>&type=text/html', {}, { data: '<p>' }],
  ['body={"a":1}', { responseType: 'text' }, { data: '{"a":1}' }],
  ['body=é', { responseType: 'blob' }, { data: 'w6k=' }],
  ['body=', { responseType: 'arraybuffer' }, { data: '' }],
  ['body={"a":1}&status=503', {}, { ok: false, status: 503, data: { a: 1 } }],
];
for (const [query, options, result] of answers) {
  test(`${query} ${JSON.stringify(options)}`, async () => {
    expect(await proxyFetch(`/?${query}`, options)).toMatchObject(result);
  });
}

test('a request without an answer has status 0 and a reason; an address that is none fails the call', async () => {
  const none = { ok: false, status: 0, headers: {}, data: null };
  expect(await proxyFetch('/silent', { timeout: 50 })).toEqual({ ...none, statusText: 'Request timeout' });
  expect(await handleProxyFetch({ url: 'http://127.0.0.1:1/' })).toMatchObject(none);
  await expect(handleProxyFetch({ url: '/relative' })).rejects.toThrow('Invalid URL');
});

test('of texts in bodies the log shows the length, and of addresses elsewhere only the host', async () => {
  const lines: string[] = [];
  for (const level of ['info', 'error'] as const) {
    vi.spyOn(logger, level).mockImplementation((record) => void lines.push(formatLogData(record)));
  }
  const sent = {
    chat_id: 7,
    is_error: false,
    tool_result: 'PASSWORD',
    environments: { A: 'PASSWORD\\', B: 'PASSWORD' },
  };
  const body = JSON.stringify(sent);
  const answer = { base_resp: { status_msg: 'Not now' }, messages: ['PASSWORD'] };
  const options = { method: 'POST', body, headers: { token: 'PASSWORD' } };
  const query = `chat_id=7&q=PASSWORD&body=${encodeURIComponent(JSON.stringify(answer))}`;
  await handleProxyFetch({ url: `${origin}/PASSWORD?${query}`, ...options });
  serviceSettings.apiOrigin = origin;
  await handleProxyFetch({ url: `${origin}/send?${query}`, ...options });
  await handleProxyFetch({ url: `${origin}/send?${query}&status=500`, ...options, body: 'PASSWORD' });
  expect(lines.join('\n')).not.toContain('PASSWORD');
  const { host } = new URL(origin);
  expect(lines[0]).toContain(`[IPC Proxy] POST ${host} {`);
  expect(lines[1]).toContain(`[IPC Proxy] POST ${host}/send?chat_id=7&q&body {`);
  const shown = JSON.parse(lines[1]!.slice(lines[1]!.indexOf('{'))) as Record<string, string>;
  expect(JSON.parse(shown.request!)).toEqual({
    chat_id: 7,
    is_error: false,
    tool_result: '(8)',
    environments: { A: '(9)', B: '(8)' },
  });
  expect(JSON.parse(shown.response!)).toEqual({ base_resp: { status_msg: 'Not now' }, messages: ['(8)'] });
  expect(lines[2]).toContain('"request":"(8)"');
});
