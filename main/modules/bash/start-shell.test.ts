import { PassThrough } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { startShell } from './start-shell.ts';

const spawn = vi.hoisted(() => vi.fn());
vi.mock('node:child_process', () => ({ spawn }));

test('on Windows a server in the background opens no console window', () => {
  Object.defineProperty(process, 'platform', { value: 'win32' });
  spawn.mockReturnValue({ stdout: new PassThrough(), stderr: new PassThrough() });
  startShell('npm run dev', 'C:\\site', undefined);
  expect(spawn.mock.lastCall?.[2]).toMatchObject({ windowsHide: true, detached: false });
});
