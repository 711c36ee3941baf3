import { EventEmitter } from 'node:events';
import { expect, test, vi } from 'vitest';
import type { LivePage } from './browser-controller.ts';
import { navigate, reload } from './navigation.ts';

vi.mock('electron', () => ({}));

const waitForUse = () => new Promise(() => {});
const facts = { isDestroyed: () => false, getURL: () => '', getTitle: () => '' };

test.each([
  ['docs.example.com/start?x=1', 'https://docs.example.com/start?x=1'],
  ['example.com:8443', 'https://example.com:8443'],
  ['localhost:3000', 'http://localhost:3000'],
  ['127.0.0.1:8000/admin', 'http://127.0.0.1:8000/admin'],
  [' http://example.com ', 'http://example.com'],
  ['about:blank', 'about:blank'],
  ['javascript:alert(1)', undefined],
  ['mailto:robin@example.com', undefined],
  ['boats for sale', undefined],
])('the address %s opens %s', async (url, opened) => {
  const loadURL = vi.fn(() => Promise.resolve());
  const page = Object.assign(new EventEmitter(), facts, { loadURL });
  const call = { limit: (work: Promise<unknown>) => work };
  const connection = { makeRoom: () => {}, waitForUse, run: (work: (one: object) => unknown) => work(call) };
  const live = { page, connection, files: { allow: () => {} } } as unknown as LivePage;
  expect((await navigate(live, { url })).success).toBe(opened !== undefined);
  expect(loadURL.mock.calls).toEqual(opened ? [[opened]] : []);
});

test('an address is opened though the page that a click was still bringing gives way to it', async () => {
  const loadURL = vi.fn().mockRejectedValueOnce(new Error('ERR_ABORTED (-3)')).mockResolvedValue(undefined);
  const page = Object.assign(new EventEmitter(), facts, { loadURL });
  const call = { limit: (work: Promise<unknown>) => work, pause: () => {} };
  const connection = {
    makeRoom: () => {},
    isDownloading: () => false,
    waitForUse,
    run: (work: (one: object) => unknown) => work(call),
  };
  const live = { page, connection, files: { allow: () => {} } } as unknown as LivePage;
  expect(await navigate(live, { url: 'https://docs.example.com' })).toMatchObject({ success: true });
  expect(loadURL).toHaveBeenCalledTimes(2);
});

test.each([
  ['sends its visitors on before it has loaded', true],
  ['ends its load itself', false],
])('a page that %s is opened once, and no failure', async (_what, isLoading) => {
  const page = Object.assign(new EventEmitter(), facts, {
    isLoading: () => isLoading,
    loadURL: vi.fn(async () => {
      page.emit('did-navigate');
      if (isLoading) setTimeout(() => page.emit('did-stop-loading'));
      throw new Error('ERR_ABORTED (-3)');
    }),
  });
  const call = { limit: (work: Promise<unknown>) => work };
  const connection = { makeRoom: () => {}, waitForUse, run: (work: (one: object) => unknown) => work(call) };
  const live = { page, connection, files: { allow: () => {} } } as unknown as LivePage;
  expect(await navigate(live, { url: 'https://example.com' })).toMatchObject({ success: true });
  expect(page.loadURL).toHaveBeenCalledOnce();
});

test('a page that is not loaded again, as a form would be sent once more, counts as a failure', async () => {
  vi.useFakeTimers();
  const page = Object.assign(new EventEmitter(), { reload: () => {} });
  const again = () => reload({ page, connection: { makeRoom: () => {} } } as unknown as LivePage);
  const answer = again();
  await vi.advanceTimersByTimeAsync(5000);
  expect(await answer).toMatchObject({ success: false, error: expect.stringContaining('a form') });
  page.reload = () => void page.emit('did-start-navigation');
  expect(await again()).toEqual({ success: true });
  vi.useRealTimers();
});
