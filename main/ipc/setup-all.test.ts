import { expect, test, vi } from 'vitest';
import { BRIDGE } from '#contract/bridge/bridge.ts';
import { setupAllIPC } from './setup-all.ts';

const channels = vi.hoisted(() => [] as string[]);
vi.mock('electron', () => {
  // Setting up asks nothing of Electron that needs a true answer.
  const anything: object = new Proxy(() => {}, {
    get: (_target, name) => (name === Symbol.toPrimitive ? () => '' : anything),
    apply: () => anything,
    construct: () => anything,
  });
  const ipcMain = { handle: (channel: string) => void channels.push(channel), on: () => {} };
  const app = new Proxy({}, { get: () => () => '' });
  const parts: Record<string, unknown> = { ipcMain, app };
  const isModuleKey = (name: string | symbol) => typeof name === 'symbol' || name === 'then' || name === '__esModule';
  return new Proxy(parts, {
    has: (_target, name) => !isModuleKey(name),
    get: (_target, name) => (isModuleKey(name) ? undefined : (parts[name as string] ?? anything)),
  });
});
const no = vi.hoisted(() => ({ isProd: false, isStaging: false, isDev: false, isZh: false }));
vi.mock('#main/config/env.ts', () => ({ ...no, isTest: true, isEn: true, buildEnv: 'test', LOCALE: 'en' }));

vi.mock('#main/modules/store/settings-store.ts');

test('every operation of the bridge has one handler', () => {
  vi.useFakeTimers();
  setupAllIPC(() => undefined);
  const operations = Object.values(BRIDGE).flatMap((table) =>
    Object.values(table).flatMap((entry) => (entry.kind === 'operation' ? [entry.channel] : [])),
  );
  expect(channels).toEqual([...new Set(channels)]);
  expect(operations.filter((channel) => !channels.includes(channel))).toEqual([]);
  vi.useRealTimers();
});
