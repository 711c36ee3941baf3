import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { startServiceProcess } from './service-process.ts';

const ports: number[] = [];
vi.mock('./free-port.ts', () => ({ freePort: () => Promise.resolve(ports.shift()) }));

test('a service whose port was taken meanwhile gets another one', async () => {
  const [taken, free] = [createServer().listen(0, '127.0.0.1'), createServer().listen(0, '127.0.0.1')];
  await Promise.all([once(taken, 'listening'), once(free, 'listening')]);
  ports.push(...[taken, free].map((server) => (server.address() as AddressInfo).port));
  free.close();
  const folder = mkdtempSync(join(tmpdir(), 'service-process-'));
  const { env, stop } = await startServiceProcess({ ...process.env, APP_DATA_DIR: folder }, []);
  expect(env['APP_SERVICE_ORIGIN']).toMatch(/^http/);
  await stop();
  taken.close();
  rmSync(folder, { recursive: true });
});
