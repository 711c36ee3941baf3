import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';

const app = vi.hoisted(() => ({ isPackaged: true, getName: () => 'Orbisk Agent' }));
vi.mock('electron', () => ({ app }));
vi.mock('#main/config/env.ts', () => ({ buildEnv: 'prod', LOCALE: 'en' }));

const folder = mkdtempSync(join(tmpdir(), 'autostart-'));
const entry = join(folder, 'autostart', 'com.orbisk.agent.desktop');
vi.stubEnv('XDG_CONFIG_HOME', folder);
vi.stubEnv('APPDIR', dirname(process.execPath));
vi.stubEnv('APPIMAGE', '/home/u/100% $apps/Orbisk Agent.AppImage');
afterAll(() => rmSync(folder, { recursive: true }));

const { renewStartAtLogin, setStartAtLogin, startsAtLogin } = await import('./start-at-login.ts');

test.runIf(process.platform === 'linux')('the desktop starts the application by an entry of its own', () => {
  expect(startsAtLogin()).toBe(false);
  setStartAtLogin(true);
  expect(startsAtLogin()).toBe(true);
  expect(readFileSync(entry, 'utf8')).toContain('Exec=env "/home/u/100%% \\\\$apps/Orbisk Agent.AppImage"\n');

  writeFileSync(entry, `${readFileSync(entry, 'utf8')}X-GNOME-Autostart-enabled=false\n`);
  expect(startsAtLogin()).toBe(false);

  setStartAtLogin(false);
  setStartAtLogin(false);
  expect(startsAtLogin()).toBe(false);
});

test.runIf(process.platform === 'linux')('what the user switches off in the system’s settings stays off', () => {
  renewStartAtLogin(true, true);
  expect(startsAtLogin()).toBe(true);
  vi.stubEnv('APPIMAGE', '/opt/moved.AppImage');
  renewStartAtLogin(false, true);
  expect(readFileSync(entry, 'utf8')).toContain('Exec=/opt/moved.AppImage\n');

  writeFileSync(entry, `${readFileSync(entry, 'utf8')}Hidden=true\n`);
  renewStartAtLogin(false, true);
  expect(startsAtLogin()).toBe(false);
  rmSync(entry);
  renewStartAtLogin(false, true);
  expect(startsAtLogin()).toBe(false);
});

test('a run from a checkout registers nothing', () => {
  app.isPackaged = false;
  expect(() => setStartAtLogin(true)).toThrow('Only an installed application');
});
