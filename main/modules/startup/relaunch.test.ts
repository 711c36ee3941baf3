import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';

const app = vi.hoisted(() => ({
  isPackaged: true,
  exit: vi.fn(),
  relaunch: vi.fn(),
  releaseSingleInstanceLock: vi.fn(),
}));
vi.mock('electron', () => ({ app }));
const { relaunch } = await import('./relaunch.ts');

const folder = mkdtempSync(join(tmpdir(), 'relaunch-'));
afterAll(() => rmSync(folder, { recursive: true }));

test.runIf(process.platform === 'linux')('an AppImage starts again from the file that the user started', async () => {
  const image = join(folder, 'Application.AppImage');
  writeFileSync(image, '#!/bin/sh\necho started > "$0.log"\n');
  chmodSync(image, 0o700);
  vi.stubEnv('APPIMAGE', image);
  relaunch();
  await vi.waitUntil(() => existsSync(`${image}.log`) && readFileSync(`${image}.log`, 'utf8'));
  expect(app.relaunch).not.toHaveBeenCalled();
  expect(app.releaseSingleInstanceLock).toHaveBeenCalledBefore(app.exit);
});
