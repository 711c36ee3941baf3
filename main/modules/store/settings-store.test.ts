import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { beforeEach, expect, test, vi } from 'vitest';

const machine = vi.hoisted(() => ({ folder: '', locale: 'en-US' }));
vi.mock('electron', () => ({
  app: { getPath: () => machine.folder, getAppPath: () => '/nowhere', getSystemLocale: () => machine.locale },
  safeStorage: { isEncryptionAvailable: () => false },
}));
vi.mock('#main/config/variant.ts', () => ({ STORE_NAME: 'settings', AGENT_DIR_NAME: '.agent' }));
vi.mock('#main/config/env.ts', () => ({ isEn: true, isTest: false, isStaging: false }));

/** Another program holds the settings: so many attempts to read or to move them fail. */
const held = vi.hoisted(() => ({ attempts: 0 }));
vi.mock('node:fs', async (original) => {
  const fs = await original<typeof import('node:fs')>();
  const refuse = (path: unknown) => {
    if (held.attempts <= 0 || !String(path).endsWith('settings.json')) return;
    held.attempts -= 1;
    throw Object.assign(new Error('resource busy'), { code: 'EBUSY' });
  };
  return {
    ...fs,
    readFileSync: (...args: Parameters<typeof fs.readFileSync>) => {
      refuse(args[0]);
      return fs.readFileSync(...args);
    },
    renameSync: (from: string, to: string) => {
      refuse(from);
      fs.renameSync(from, to);
    },
  };
});

const storePath = () => join(machine.folder, 'settings.json');

/** The store of a new start, over the same folder. */
async function openStore() {
  vi.resetModules();
  return import('./settings-store.ts');
}

beforeEach(() => {
  machine.folder = mkdtempSync(join(tmpdir(), 'store-'));
  machine.locale = 'en-US';
  vi.stubEnv('HOME', machine.folder);
});

test('tokens outlive a start and never lie in the clear, nor readable for others', async () => {
  (await openStore()).setTokens({ accessToken: 'secret-token' });
  expect((await openStore()).getTokens()).toEqual({ accessToken: 'secret-token' });
  expect(readFileSync(storePath(), 'utf8')).not.toContain('secret-token');
  for (const name of ['settings.json', 'settings.key']) {
    expect(statSync(join(machine.folder, name)).mode & 0o077, name).toBe(0);
  }
  rmSync(join(machine.folder, 'settings.key'));
  expect((await openStore()).isLoggedIn()).toBe(false);
});

test('a plain record of an earlier version keeps the user signed in', async () => {
  writeFileSync(storePath(), JSON.stringify({ tokens: { accessToken: 'old' } }));
  expect((await openStore()).getTokens()).toEqual({ accessToken: 'old' });
});

for (const content of ['', '{"config": {', 'null']) {
  test(`a file with "${content}" is kept aside and the user hears of it`, async () => {
    writeFileSync(storePath(), content);
    const store = await openStore();
    expect(store.getLocalStorageConfig()).toEqual({ showWebChatHistoryTips: true, isOnboardingCompleted: false });
    const kept = readdirSync(machine.folder).filter((name) => name.includes('damaged'));
    expect(kept.map((name) => readFileSync(join(machine.folder, name), 'utf8'))).toEqual([content]);
    const { describeStartProblems } = await import('./start-problems.ts');
    expect(describeStartProblems('en')).toContain(kept[0]);
  });
}

test('settings that another program holds for a moment are there', async () => {
  (await openStore()).setUserInfo({ username: 'Ada' });
  held.attempts = 3;
  expect((await openStore()).getUserInfo()).toEqual({ username: 'Ada' });
});

test('settings that another program holds for long are not written over, and come back when it lets go', async () => {
  (await openStore()).setUserInfo({ username: 'Ada' });
  held.attempts = Infinity;
  const store = await openStore();
  expect(store.getUserInfo()).toEqual({});
  expect(() => store.setUserInfo({ username: 'Bob' })).toThrow('busy');
  store.clearAll();
  // It lets go right after nobody could move them.
  held.attempts = 3;
  expect(() => store.setUserInfo({ username: 'Bob' })).toThrow('busy');
  expect(store.getUserInfo()).toEqual({ username: 'Ada' });
  store.setUserInfo({ email: 'ada@host' });
  expect((await openStore()).getUserInfo()).toEqual({ username: 'Ada', email: 'ada@host' });
});

test('a working folder that is gone is replaced for good; an empty record of shortcuts stays', async () => {
  const config = { workingDirectory: '/gone', globalAccessShortcut: {}, language: 'zh' };
  writeFileSync(storePath(), JSON.stringify({ config }));
  const workingDirectory = join(machine.folder, '.agent', 'projects');
  expect((await openStore()).getDesktopConfig()).toEqual({ ...config, workingDirectory });
  expect(statSync(workingDirectory).isDirectory()).toBe(true);
  expect(JSON.parse(readFileSync(storePath(), 'utf8'))).toMatchObject({ config: { workingDirectory } });
});

test('a field of a wrong type has its default, and its neighbours stay', async () => {
  const config = { recentWorkspaces: 7, commandAllowList: { ls: true }, language: 'fr', swimLaneName: 'lane' };
  writeFileSync(storePath(), JSON.stringify({ config, localStorageConfig: { isOnboardingCompleted: true } }));
  const store = await openStore();
  expect(store.getDesktopConfig()).toMatchObject({ recentWorkspaces: [], language: 'en', swimLaneName: 'lane' });
  expect(store.getDesktopConfig().commandAllowList).toBeUndefined();
  expect(store.getLocalStorageConfig()).toEqual({ isOnboardingCompleted: true });
});

test('signing out needs no room on the disk', async () => {
  const store = await openStore();
  store.setTokens({ accessToken: 'secret-token' });
  // Where the new file would be written there is no place for it.
  mkdirSync(`${storePath()}.new`);
  expect(() => store.setUserInfo({ username: 'Ada' })).toThrow();
  store.clearAll();
  expect(store.isLoggedIn()).toBe(false);
  expect(JSON.parse(readFileSync(storePath(), 'utf8'))).toHaveProperty('tokens', {});
});

test('a home folder that cannot be written to does not stop the start', async () => {
  vi.stubEnv('HOME', '/dev/null');
  const store = await openStore();
  expect(store.getDesktopConfig().language).toBe('en');
});

test('a patch keeps other fields and replaces lists and records whole', async () => {
  const store = await openStore();
  store.setDesktopConfig({ recentWorkspaces: ['/a', '/b'], swimLaneName: 'lane' });
  store.setDesktopConfig({ recentWorkspaces: ['/c'] });
  expect(store.getDesktopConfig()).toMatchObject({ recentWorkspaces: ['/c'], swimLaneName: 'lane' });
  store.clearAll();
  expect(store.getDesktopConfig()).toMatchObject({ recentWorkspaces: [], swimLaneName: '' });
});

test('what one account always allows is not allowed for the next one, and is there when it comes back', async () => {
  const store = await openStore();
  store.setDesktopConfig({ commandAllowList: ['rm'], filePermissionList: ['/a'] });
  store.setUserInfo({ realUserID: 'ada' });
  expect(store.getDesktopConfig()).toMatchObject({ commandAllowList: ['rm'], filePermissionList: ['/a'] });
  store.clearUserInfo();
  store.setUserInfo({ realUserID: 'bob' });
  expect(store.getDesktopConfig().commandAllowList).toBeUndefined();
  expect(store.getDesktopConfig().filePermissionList).toBeUndefined();
  store.setDesktopConfig({ commandAllowList: ['ls'] });
  store.setUserInfo({ realUserID: 'ada' });
  expect((await openStore()).getDesktopConfig()).toMatchObject({
    commandAllowList: ['rm'],
    filePermissionList: ['/a'],
  });
});

for (const [locale, language] of [
  ['zh-TW', 'zh'],
  ['en-GB', 'en'],
  ['fr-FR', 'en'],
]) {
  test(`a new user with ${locale} reads ${language}`, async () => {
    machine.locale = locale!;
    expect((await openStore()).getPageLanguage()).toBe(language);
  });
}

const WRITER = `
import { registerHooks } from 'node:module';
const electron = 'export const app = { getPath: () => process.env.FOLDER, getAppPath: () => process.env.FOLDER, ' +
  'getSystemLocale: () => "en" }; export const safeStorage = { isEncryptionAvailable: () => false };';
registerHooks({
  resolve: (name, context, next) =>
    name === 'electron' ? { url: 'data:text/javascript,' + electron, shortCircuit: true } : next(name, context),
});
const store = await import('#main/modules/store/settings-store.ts');
for (let count = 0; ; count++) {
  store.setUserInfo({ username: String(count).repeat(50_000) });
  if (count === 3) process.send?.('writing');
}`;

test('a disk that runs full keeps the old settings', async () => {
  const env = { ...process.env, FOLDER: machine.folder, APP_BUILD_ENV: 'prod', APP_LOCALE: 'en' };
  const path = join(machine.folder, 'orbisk-agent-config.json');
  writeFileSync(path, JSON.stringify({ user: { username: 'old' } }));
  // No file of this process may grow beyond 90 KiB; what is written up to there stays.
  const limited = 'trap "" XFSZ; ulimit -f 90; exec "$0" --input-type=module -e "$1"';
  const writer = spawn('bash', ['-c', limited, process.execPath, WRITER], { env, stdio: 'ignore' });
  expect(await once(writer, 'exit')).toEqual([1, null]);
  expect(JSON.parse(readFileSync(path, 'utf8'))).toHaveProperty('user.username', '9'.repeat(50_000));
});

test('a writer that is killed leaves a readable file', async () => {
  const env = { ...process.env, FOLDER: machine.folder, APP_BUILD_ENV: 'prod', APP_LOCALE: 'en' };
  for (let round = 0; round < 3; round++) {
    const writer = spawn(process.execPath, ['--input-type=module', '-e', WRITER], {
      env,
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    });
    await once(writer, 'message');
    await wait(round * 5);
    writer.kill('SIGKILL');
    await once(writer, 'exit');
    const stored = JSON.parse(readFileSync(join(machine.folder, 'orbisk-agent-config.json'), 'utf8')) as object;
    expect(stored).toHaveProperty('user.username');
  }
});
