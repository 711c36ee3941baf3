import { beforeEach, expect, test, vi } from 'vitest';
import { windowBridge } from '#contract/bridge/window.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { askToOpen, openUrl } from './open-url.ts';
import { appStore } from './store/app-store.ts';
import { closeDialog } from './store/dialogs.ts';
import { makeStore } from './store/make-store.ts';
import { toast } from './toast.ts';

type Way = 'opens' | 'asks' | 'refuses';

const refuse = vi.spyOn(toast, 'error').mockImplementation(() => {});
let shell: ScriptedShell;

beforeEach(() => {
  shell = new ScriptedShell().answer(windowBridge, { openExternal: () => ({ success: true }) });
  vi.stubGlobal('__BUILD_SETTINGS__', { ...__BUILD_SETTINGS__, siteOrigin: 'https://orbisk.example' });
  openNodePage(shell.globals());
  makeStore(idleReducers);
  refuse.mockClear();
  closeDialog('externalLink');
});

const cases: [address: string, way: Way][] = [
  ['https://orbisk.example/docs', 'opens'],
  ['https://help.orbisk.example', 'opens'],
  ['https://notorbisk.example', 'asks'],
  ['https://orbisk.example.evil.example', 'asks'],
  ['https://orbisk.example:8443/', 'asks'],
  ['mailto:help@orbisk.example', 'asks'],
  // The host is ours, but the system would start a program with it.
  ['ssh://orbisk.example/-oProxyCommand=calc', 'refuses'],
  ['file:///etc/passwd', 'refuses'],
  ['javascript:alert(1)', 'refuses'],
  ['/docs/start', 'refuses'],
];
for (const [address, way] of cases) {
  test(`${address}: ${way}`, () => {
    openUrl(address);
    const done: Record<Way, boolean> = {
      opens: shell.calls.some(({ args }) => args[0] === address),
      asks: appStore.getState().dialogs.externalLink?.url === address,
      refuses: refuse.mock.calls.some(([text]) => text.includes(address)),
    };
    expect(Object.keys(done).filter((name) => done[name as Way])).toEqual([way]);
  });
}

test('pages of others open not even our own site unasked', () => {
  askToOpen('https://orbisk.example/docs');
  expect(shell.calls).toEqual([]);
  expect(appStore.getState().dialogs.externalLink?.url).toBe('https://orbisk.example/docs');
});
