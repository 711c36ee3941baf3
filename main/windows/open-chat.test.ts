import type { WebContents } from 'electron';
import { expect, test, vi } from 'vitest';

const state = vi.hoisted(() => ({
  window: { isDestroyed: () => false, webContents: { isLoading: () => false } },
  page: { isDestroyed: () => false, isLoading: () => false, send: vi.fn(), loadURL: vi.fn(() => Promise.resolve()) },
}));
vi.mock('electron', () => ({}));
vi.mock('#main/config/routes.ts', () => ({ getPageURL: (route: string) => `app://.${route}` }));
vi.mock('#main/utils/logger.ts', () => ({ logger: console }));
vi.mock('#main/modules/store/settings-store.ts', () => ({}));
vi.mock('#main/config/env.ts', () => ({}));
vi.mock('./bring-to-front.ts', () => ({ bringToFrontAsync: () => Promise.resolve() }));
vi.mock('./window-manager.ts', () => ({ windowManager: { getWindowByType: () => state.window } }));
const { getTabController } = await import('#main/modules/tabs/tab-controller.ts');
const { handOverChat } = await import('./open-chat.ts');

test('a task that quick input hands over is opened also in a page that has loaded and is still starting', async () => {
  const { window, page } = state;
  const tabs = getTabController();
  vi.spyOn(tabs, 'getParentWindow').mockReturnValue(window as never);
  vi.spyOn(tabs, 'getActivePage').mockReturnValue(page as never);
  await handOverChat(7);
  expect([page.send.mock.calls, page.loadURL.mock.calls]).toEqual([[], [['app://./chat?id=7']]]);

  page.loadURL.mockClear();
  tabs.noteDrawn(page as unknown as WebContents);
  await handOverChat(7);
  expect([page.send.mock.calls, page.loadURL.mock.calls]).toEqual([[[expect.any(String), 7]], []]);
});
