import { EventEmitter } from 'node:events';
import type { WebContents } from 'electron';
import { beforeEach, expect, test, vi } from 'vitest';
import { keepToAppPages } from './keep-to-app-pages.ts';

const openExternal = vi.hoisted(() => vi.fn(() => Promise.resolve()));
vi.mock('electron', () => ({ shell: { openExternal } }));
vi.mock('#main/config/env.ts', () => ({ isDev: false }));
beforeEach(() => openExternal.mockClear());

type OpenHandler = (details: { url: string }) => { action: string };

class Page extends EventEmitter {
  openWindow: OpenHandler = () => ({ action: 'allow' });
  setWindowOpenHandler(handler: OpenHandler) {
    this.openWindow = handler;
  }
  /** Whether the page stays where it is. */
  stays(event: 'will-navigate' | 'will-redirect', url: string, isMainFrame = true) {
    const preventDefault = vi.fn();
    this.emit(event, { url, isMainFrame, preventDefault });
    return preventDefault.mock.calls.length === 1;
  }
}

function guardedPage(openAppPage?: (address: string) => void) {
  const page = new Page();
  keepToAppPages(page as unknown as WebContents, openAppPage);
  return page;
}

const addresses: [url: string, isOurs: boolean, goesOutside: boolean][] = [
  ['app://./chat?id=1', true, false],
  ['https://example.com/', false, true],
  ['mailto:a@example.com', false, true],
  ['file:///etc/passwd', false, false],
  ['javascript:alert(1)', false, false],
  ['data:text/html,<script></script>', false, false],
  ['ms-settings:about', false, false],
  ['app://other/chat', false, false],
];
for (const [url, isOurs, goesOutside] of addresses) {
  test(`${url} ${isOurs ? 'may' : 'must not'} replace a page with the bridge`, () => {
    const page = guardedPage();
    expect(page.stays('will-navigate', url)).toBe(!isOurs);
    expect(page.stays('will-redirect', url)).toBe(!isOurs);
    expect(page.openWindow({ url }).action).toBe(isOurs ? 'allow' : 'deny');
    expect(openExternal).toHaveBeenCalledTimes(goesOutside ? 3 : 0);
  });
}

test('frames inside a page may show other sites', () => {
  expect(guardedPage().stays('will-navigate', 'https://example.com/', false)).toBe(false);
});

test('a window that a page opens is guarded as well', () => {
  const child = new Page();
  guardedPage().emit('did-create-window', { webContents: child });
  expect(child.stays('will-navigate', 'https://example.com/')).toBe(true);
});

test('a tab takes an app page itself', () => {
  const openAppPage = vi.fn();
  expect(guardedPage(openAppPage).openWindow({ url: 'app://./experts' }).action).toBe('deny');
  expect(openAppPage).toHaveBeenCalledExactlyOnceWith('app://./experts');
});
