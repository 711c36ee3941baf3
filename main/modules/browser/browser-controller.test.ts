import { EventEmitter } from 'node:events';
import type { BaseWindow, WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import { BrowserController } from './browser-controller.ts';

/** The page that a new view has; it loads when it is let go. */
const page = Object.assign(new EventEmitter(), {
  load: () => {},
  loadURL: () => new Promise<void>((resolve) => (page.load = resolve)),
  isDestroyed: () => false,
  setAudioMuted: () => {},
});
const setBounds = vi.fn<(place: object) => void>();
vi.mock('electron', () => ({
  WebContentsView: class {
    webContents = page;
    setBounds = setBounds;
    setBorderRadius = () => {};
  },
}));
vi.mock('#main/modules/tabs/tab-controller.ts', () => ({ getTabController: () => ({ returnKeys: () => {} }) }));
vi.mock('#main/modules/tabs/unsaved-work.ts', () => ({}));
vi.mock('./browser-session.ts', () => ({ getBrowserSession: () => ({}) }));
vi.mock('./disguise.ts', () => ({ applyStealthToWebContents: () => {} }));
vi.mock('./local-files.ts', () => ({ LocalFiles: class {} }));
vi.mock('./new-windows.ts', () => ({ FOREIGN_PAGE: {}, keepToOneWindow: () => {} }));
vi.mock('./page-connection.ts', () => ({
  PageConnection: class {
    open() {}
    setAgentControl() {}
  },
}));

test('a view lies where the panel is by the time its page is there', async () => {
  const window = { isDestroyed: () => false, contentView: { addChildView: () => {} } } as unknown as BaseWindow;
  const controller = new BrowserController({} as WebContents, () => {});
  const size = { width: 800, height: 600 };
  const created = controller.create(window, { x: -10_000, y: -10_000, ...size });
  const place = { x: 500, y: 40, ...size };
  controller.setBounds(place);
  page.load();
  expect(await created).toEqual({ success: true });
  expect(setBounds).toHaveBeenLastCalledWith(place);
});
