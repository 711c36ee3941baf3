import { mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import JSZip from 'jszip';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';

const folder = mkdtempSync(join(tmpdir(), 'logs-'));
const shell = vi.hoisted(() => ({ origin: '', log: [] as string[], user: {} as Record<string, string> }));
vi.mock('electron', () => ({ net: { fetch: (...args: Parameters<typeof fetch>) => fetch(...args) } }));
vi.mock('#main/config/env.ts', () => ({ isDev: false }));
vi.mock('#main/config/service.ts', () => ({
  get DOMAIN_URL() {
    return shell.origin;
  },
}));
vi.mock('#main/utils/user-agent.ts', () => ({ getStandardUserAgent: () => 'OrbiskAgent test' }));
vi.mock('#main/modules/store/settings-store.ts', () => ({ getUserInfo: () => shell.user }));
vi.mock('#main/utils/logger.ts', () => {
  const write = (line: string) => void shell.log.push(line);
  return {
    logger: { info: write, warn: write, error: write },
    getLogFilePath: () => join(folder, 'main-2024-01-15.log'),
  };
});
const { uploadLog } = await import('./upload-log.ts');

const SIGNATURE = 'c2VjcmV0LXNpZ25hdHVyZQ==';
const storage = { status: 200, presigns: true, stored: undefined as Buffer | undefined, headers: {} as object };
const server = createServer((request, response) => {
  void buffer(request).then((body) => {
    if (request.method === 'POST') {
      const upload_url = `${shell.origin}/bucket/logs.zip?Expires=1700000000&Signature=${encodeURIComponent(SIGNATURE)}`;
      response.end(JSON.stringify(storage.presigns ? { upload_url, upload_id: 'u-1' } : {}));
      return;
    }
    storage.stored = body;
    storage.headers = request.headers;
    response.writeHead(storage.status, storage.status === 403 ? 'Forbidden' : 'OK');
    response.end(`<Error><SignatureProvided>${SIGNATURE}</SignatureProvided><RequestId>r-7</RequestId></Error>`);
  });
});

const HOUR = 60 * 60 * 1000;
function writeLog(name: string, hoursAgo: number) {
  writeFileSync(join(folder, name), `${name}\n`);
  const time = new Date(Date.now() - hoursAgo * HOUR);
  utimesSync(join(folder, name), time, time);
}

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  shell.origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  writeLog('main-today.log', 0);
  writeLog('main-recent.log', 47);
  writeLog('main-old.log', 49);
  writeLog('other.log', 0);
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});
beforeEach(() => {
  Object.assign(storage, { status: 200, presigns: true, stored: undefined });
  shell.log = [];
  shell.user = { realUserID: '123' };
});

test('the logs of the last two days reach support in one archive, oldest first', async () => {
  const answer = await uploadLog();
  expect(answer).toEqual({
    success: true,
    uploadId: 'u-1',
    path: expect.stringMatching(/^123\/logs_\d{8}-\d{8}_\d+\.zip$/),
  });
  const { files } = await JSZip.loadAsync(storage.stored!);
  expect(Object.keys(files)).toEqual(['main-recent.log', 'main-today.log']);
  expect(await files['main-today.log']!.async('text')).toBe('main-today.log\n');
  // The signature of the address covers this header.
  expect(storage.headers).not.toHaveProperty('content-type');
});

test('a refused upload says so and writes no signature into the log', async () => {
  storage.status = 403;
  expect(await uploadLog()).toEqual({ success: false, error: 'Upload failed with status: 403 Forbidden' });
  const log = shell.log.join('\n');
  expect(log).toContain('<RequestId>r-7</RequestId>');
  expect(log).not.toContain(SIGNATURE);
  expect(log).not.toContain(encodeURIComponent(SIGNATURE));
});

test('without an address nothing is sent', async () => {
  storage.presigns = false;
  expect(await uploadLog()).toEqual({ success: false, error: 'No file path or presigned url provided' });
  expect(storage.stored).toBeUndefined();
});

test('a service that cannot be reached gives its reason', async () => {
  const { origin } = shell;
  shell.origin = 'http://127.0.0.1:1';
  expect(await uploadLog()).toMatchObject({ success: false });
  shell.origin = origin;
});

test('no archive stays behind', () => {
  expect(readdirSync(folder).filter((name) => name.endsWith('.zip'))).toEqual([]);
});
