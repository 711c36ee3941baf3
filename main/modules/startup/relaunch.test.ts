import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';

const app = vi.hoisted(() => ({
  isPackaged: true,
  exit: vi.fn(),
  relaunch: vi.fn(),
  releaseSingleInstanceLock: vi.fn(),
}));
vi.mock('electron', () => ({ app }));
vi.mock('#main/config/env.ts', () => ({ buildEnv: 'prod', LOCALE: 'en' }));
const { runInForeground } = await import('#main/modules/bash/foreground-commands.ts');
const { relaunch } = await import('./relaunch.ts');

const folder = mkdtempSync(join(tmpdir(), 'relaunch-'));
afterAll(() => rmSync(folder, { recursive: true }));

test.runIf(process.platform === 'linux')('an AppImage starts again from the file that the user started', async () => {
  const image = join(folder, 'Application.AppImage');
  writeFileSync(image, '#!/bin/sh\necho "started $*" > "$0.log"\n');
  chmodSync(image, 0o700);
  process.argv = [process.execPath, '--flag', 'orbisk://auth-callback?token=1'];
  vi.stubEnv('APPDIR', dirname(process.execPath));
  vi.stubEnv('APPIMAGE', image);
  relaunch();
  await vi.waitUntil(() => existsSync(`${image}.log`) && readFileSync(`${image}.log`, 'utf8'));
  // The link was followed then.
  expect(readFileSync(`${image}.log`, 'utf8')).toBe('started --flag\n');
  expect(app.relaunch).not.toHaveBeenCalled();
  expect(app.releaseSingleInstanceLock).toHaveBeenCalledBefore(app.exit);
});

test.runIf(process.platform === 'linux')(
  'a command of the agent ends with the application that starts again',
  async () => {
    const running = runInForeground({ command: 'echo started > mark; sleep 600' }, folder, 0);
    await vi.waitUntil(() => existsSync(join(folder, 'mark')));
    relaunch();
    expect((await running).success).toBe(false);
  },
);
