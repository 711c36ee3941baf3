import { beforeEach, expect, test, vi } from 'vitest';
import { event, operation } from '#contract/bridge/table.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { handle, handleSync } from './handle.ts';
import { mustBe } from './must-be.ts';

type Listener = (event: object, ...args: unknown[]) => unknown;
const channels = vi.hoisted(() => new Map<string, (event: object, ...args: unknown[]) => unknown>());
vi.mock('electron', () => {
  const register = (channel: string, listener: Listener) => void channels.set(channel, listener);
  return { ipcMain: { handle: register, on: register } };
});
vi.mock('#main/config/env.ts', () => ({ isDev: false }));

const table = {
  open: operation<(path: string) => Outcome>('test:open'),
  onOpened: event<string>('test:opened'),
};
const handlers = {
  open: (_caller: unknown, path: string): Outcome => {
    mustBe('text', { path });
    return { success: true };
  },
};
const caller = (url: string, parent: object | null = null) => ({ sender: {}, senderFrame: { url, parent } });
const ourPage = caller('app://./main');

beforeEach(() => channels.clear());

test('an absurd argument is answered with what is wrong', async () => {
  handle(table, handlers);
  expect([...channels.keys()]).toEqual(['test:open']);
  expect(await channels.get('test:open')!(ourPage, '/a')).toEqual({ success: true });
  const cases: [unknown, string][] = [
    [undefined, 'nothing'],
    [null, 'nothing'],
    [{}, 'a record'],
    [['/a'], 'a list'],
    [7, 'a number'],
  ];
  for (const [argument, kind] of cases) {
    const answer = await channels.get('test:open')!(ourPage, argument);
    expect(answer).toEqual({ success: false, error: `path must be a text, not ${kind}` });
  }
});

test('a domain of bare records fails the call', async () => {
  handle(table, handlers, 'reject');
  await expect(channels.get('test:open')!(ourPage, 7)).rejects.toThrow('path must be a text, not a number');
});

const strangers: [name: string, event: object][] = [
  ['a web page', caller('https://example.com/main')],
  ['a file', caller('file:///tmp/main.html')],
  ['an embedded app page', caller('app://./main', {})],
  ['a page that is gone', { sender: {}, senderFrame: null }],
];
for (const [name, stranger] of strangers) {
  test(`${name} gets no answer`, async () => {
    handle(table, handlers);
    await expect(channels.get('test:open')!(stranger, '/a')).rejects.toThrow('Only pages of this application');
    handleSync('test:language', () => 'en');
    const query = { ...stranger, returnValue: undefined };
    channels.get('test:language')!(query);
    expect(query.returnValue).toBeNull();
  });
}
