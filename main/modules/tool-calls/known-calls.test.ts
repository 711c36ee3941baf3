import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

const folder = mkdtempSync(join(tmpdir(), 'calls-'));
vi.mock('electron', () => ({ app: { getPath: () => folder } }));

/** The calls as a new start of the application knows them. */
async function start() {
  vi.resetModules();
  return import('./known-calls.ts');
}

test('what was begun is known after a crash, with its answer as long as the application lives', async () => {
  const calls = await start();
  expect([calls.isOwnChat(7), await calls.takeUpCall(7, 'ls')]).toEqual([false, undefined]);
  const { promise, resolve } = Promise.withResolvers<never>();
  calls.beginCall('ls');
  void calls.keepAnswer('ls', promise);
  const next = calls.takeUpCall(7, 'ls');
  resolve({ stdout: 'a' } as never);
  expect(await next).toEqual({ answer: { stdout: 'a' } });

  const restarted = await start();
  expect(await restarted.takeUpCall(7, 'ls')).toEqual({ answer: undefined });
  expect(await restarted.takeUpCall(7, 'rm')).toBeUndefined();
  expect([7, 8].map(restarted.isOwnChat)).toEqual([true, false]);
});
