import { EventEmitter } from 'node:events';
import { type BrowserWindow, WebContentsView } from 'electron';
import { beforeEach, expect, test, vi } from 'vitest';
import type { TabState } from '#contract/bridge/tabs.ts';
import { getTabController } from './tab-controller.ts';

const showErrorBox = vi.hoisted(() => vi.fn());
const openExternal = vi.hoisted(() => vi.fn(() => Promise.resolve()));
const pages = vi.hoisted(() => [] as { url: string; isGone: boolean; isFocused: boolean; isCovered: boolean }[]);

vi.mock('electron', async () => {
  const { EventEmitter: Emitter } = await import('node:events');
  class Page extends Emitter {
    static lastId = 0;
    readonly id = ++Page.lastId;
    url = '';
    isGone = false;
    isFocused = false;
    isCovered = false;
    isDestroyed = () => this.isGone;
    close = () => void (this.isGone = true);
    focus = () => void (this.isFocused = true);
    getURL = () => this.url;
    getTitle = () => '';
    isLoading = () => false;
    send(channel: string, payload: unknown) {
      if (channel === 'tab:covered-changed') this.isCovered = payload as boolean;
    }
    setWindowOpenHandler() {}
    loadURL(url: string) {
      this.url = url;
      return Promise.resolve();
    }
  }
  class WebContentsView {
    readonly webContents = new Page();
    constructor() {
      pages.push(this.webContents);
    }
    setBackgroundColor() {}
    setBounds() {}
  }
  return {
    WebContentsView,
    dialog: { showErrorBox },
    shell: { openExternal },
    nativeTheme: {},
    app: { getAppPath: () => '/app' },
  };
});
vi.mock('#main/config/env.ts', () => ({ isDev: false, isTest: false, isStaging: false }));
vi.mock('#main/modules/store/settings-store.ts', () => ({ getDesktopConfig: () => ({}) }));

const bounds = { x: 0, y: 40, width: 800, height: 560 };
const tabs = getTabController();

class Window extends EventEmitter {
  isActive = true;
  readonly stack: unknown[] = [];
  readonly states: TabState[] = [];
  readonly contentView = {
    children: this.stack,
    addChildView: (view: unknown) => {
      this.contentView.removeChildView(view);
      this.stack.push(view);
    },
    removeChildView: (view: unknown) => {
      if (this.stack.includes(view)) this.stack.splice(this.stack.indexOf(view), 1);
    },
  };
  readonly webContents = {
    isDestroyed: () => false,
    send: (_channel: string, state: TabState) => void this.states.push(state),
  };
  isDestroyed = () => false;
  isFocused = () => this.isActive;
}
let window: Window;

function openTabs(count: number): string[] {
  return Array.from({ length: count }, () => {
    const answer = tabs.createTab();
    if (!answer.success) throw new Error(answer.error);
    return answer.tabId;
  });
}

beforeEach(() => {
  pages.length = 0;
  window = new Window();
  tabs.init(window as unknown as BrowserWindow, bounds);
});

const closings: [closed: number, active: number, next: number][] = [
  [0, 0, 1],
  [1, 1, 0],
  [2, 2, 1],
  [0, 2, 2],
];
for (const [closed, active, next] of closings) {
  test(`closing tab ${closed} while ${active} is shown leaves ${next}, on top`, () => {
    const ids = openTabs(3);
    tabs.activateTab(ids[active]!);
    expect(tabs.closeTab(ids[closed]!)).toEqual({ success: true });
    expect(tabs.getActiveTabId()).toBe(ids[next]);
    expect(window.stack.at(-1)).toBe(tabs.getActiveTabView());
    expect(window.states.at(-1)!.tabs.map(({ id }) => id)).toEqual(ids.filter((_, index) => index !== closed));
  });
}

test('dropped tabs take their pages with them', () => {
  openTabs(2);
  const closed = vi.fn();
  tabs.onTabClosed(closed);
  tabs.destroy();
  expect(pages.map(({ isGone }) => isGone)).toEqual([true, true]);
  expect(window.stack).toEqual([]);
  expect(closed).toHaveBeenCalledTimes(2);
  expect(tabs.createTab()).toMatchObject({ success: false, error: 'Controller not initialized' });
});

test('a strip that starts again finds its tabs; a new window begins without', () => {
  const [first] = openTabs(2);
  tabs.activateTab(first!);
  expect(tabs.init(window as unknown as BrowserWindow, bounds)).toEqual({ success: true, hasTabs: true });
  expect(window.states.at(-1)).toMatchObject({ activeTabId: first, tabs: [{}, {}] });
  expect(tabs.init(new Window() as unknown as BrowserWindow, bounds)).toEqual({ success: true, hasTabs: false });
  expect(pages.map(({ isGone }) => isGone)).toEqual([true, true]);
});

test('a page hears that another tab covers it', () => {
  const [first] = openTabs(3);
  expect(pages.map(({ isCovered }) => isCovered)).toEqual([true, true, false]);
  tabs.activateTab(first!);
  expect(pages.map(({ isCovered }) => isCovered)).toEqual([false, true, true]);
});

test('the eleventh tab is refused with a message', () => {
  openTabs(10);
  expect(tabs.createTab()).toEqual({ success: false, error: 'Maximum tab limit (10) reached' });
  expect(showErrorBox).toHaveBeenCalledExactlyOnceWith('Maximum tab limit', 'Maximum tab limit (10) reached');
});

test('a tab shows pages of the application only', () => {
  expect(tabs.createTab('/chat?id=1').success).toBe(true);
  expect(tabs.createTab('https://example.com/').success).toBe(false);
  expect(tabs.createTab('file:///etc/passwd').success).toBe(false);
  expect(pages.map(({ url }) => url)).toEqual(['app://./chat?id=1']);
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('https://example.com/');
});

test('the shown page gets the keys as soon as the window has them', () => {
  window.isActive = false;
  openTabs(2);
  expect(pages.map(({ isFocused }) => isFocused)).toEqual([false, false]);
  window.emit('focus');
  expect(pages.map(({ isFocused }) => isFocused)).toEqual([false, true]);
});

test('a window that was closed before it had the keys leaves them to the next one', () => {
  window.isActive = false;
  openTabs(1);
  window = new Window();
  window.isActive = false;
  tabs.init(window as unknown as BrowserWindow, bounds);
  openTabs(1);
  window.emit('focus');
  expect(pages.at(-1)!.isFocused).toBe(true);
});

test('a window that is back gives the keys to the agent’s browser if it had them, for as long as it is there', () => {
  openTabs(1);
  const tab = pages.at(-1)!;
  const agentView = new WebContentsView();
  window.contentView.addChildView(agentView);
  tabs.noteKeyHolder(agentView.webContents);
  tab.isFocused = false;
  window.emit('focus');
  expect([pages.at(-1)!.isFocused, tab.isFocused]).toEqual([true, false]);
  window.contentView.removeChildView(agentView);
  window.emit('focus');
  expect(tab.isFocused).toBe(true);
});

test('bounds that cover the strip keep the tabs as they are', () => {
  openTabs(1);
  expect(tabs.init(window as unknown as BrowserWindow, { ...bounds, y: 0 }).success).toBe(false);
  expect(tabs.getState().tabs).toHaveLength(1);
});

test('a chat is found in the tab that shows it', () => {
  const [first, second] = openTabs(2);
  tabs.setTabParentChatId(second!, 5);
  expect(tabs.findTabByParentChatId(5)).toBe(second);
  tabs.setTabParentChatId(second!, null);
  expect(tabs.findTabByParentChatId(5)).toBeNull();
  tabs.setTabParentChatId(first!, 5);
  tabs.closeTab(first!);
  expect(tabs.findTabByParentChatId(5)).toBeNull();
});
