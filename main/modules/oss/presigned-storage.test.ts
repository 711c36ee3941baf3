import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';

const log = vi.hoisted(() => [] as string[]);
vi.mock('electron', () => ({
  net: {
    fetch: async (address: string) =>
      address.includes('/missing')
        ? new Response('', { status: 404, statusText: 'Not Found' })
        : new Response('content'),
  },
}));
vi.mock('#main/config/service.ts', () => ({ DOMAIN_URL: 'https://site.example' }));
vi.mock('#main/modules/store/settings-store.ts', () => ({}));
vi.mock('#main/utils/user-agent.ts', () => ({}));
vi.mock('#main/utils/logger.ts', () => ({
  logger: { info: (line: string) => log.push(line), error: (line: string) => log.push(line) },
}));
const { downloadFromOSS } = await import('./presigned-storage.ts');

const folder = mkdtempSync(join(tmpdir(), 'oss-'));
afterAll(() => rmSync(folder, { recursive: true }));

test('a download makes its folders and keeps the signature out of the log', async () => {
  const path = join(folder, 'new/file.txt');
  await downloadFromOSS('https://oss.example/file.txt?Signature=abc', path);
  expect(readFileSync(path, 'utf8')).toBe('content');
  expect(log).toEqual([`[OSS] Download successful: from https://oss.example/file.txt to ${path}`]);
  await expect(downloadFromOSS('https://oss.example/missing', path)).rejects.toThrow('HTTP error: 404 Not Found');
});
