import { EventEmitter } from 'node:events';
import type { BrowserWindow } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { WindowContext, WindowType } from './window-types.ts';

const state = vi.hoisted(() => ({ isLoggedIn: true, isOnboardingCompleted: true, calls: [] as string[] }));
const tabs = vi.hoisted(() => ({
  isUnsaved: false,
  hasPages: true,
  hasUnsaved: () => tabs.isUnsaved,
  leaveSession: () => void state.calls.push('drop tabs'),
  destroy: () => {},
  getPages: () =>
    tabs.hasPages ? [{ isDestroyed: () => false, send: (channel: string) => void state.calls.push(channel) }] : [],
  onPageDrawn: undefined as (() => void) | undefined,
}));

class Window extends EventEmitter {
  static lastId = 0;
  readonly id = ++Window.lastId;
  readonly webContents = Object.assign(new EventEmitter(), { isLoading: () => false });
  isGone = false;
  isShown = false;
  isVisible = () => this.isShown;
  isDestroyed = () => this.isGone;
  isMinimized = () => false;
  show = () => void (this.isShown = true);
  focus() {}
  reload = () => void state.calls.push('reload');
  destroy() {
    this.isGone = true;
    this.emit('closed');
  }
}
const windows: Partial<Record<WindowType, Window>> = {};

const builder = (type: WindowType) => (context: WindowContext) => {
  state.calls.push(`create ${type}`);
  windows[type] = new Window();
  context.setWindow(type, windows[type] as unknown as BrowserWindow);
  return Promise.resolve();
};
vi.mock('./app-window.ts', () => ({ createAppWindow: builder('main'), installMainMenu: () => {} }));
vi.mock('./login-window.ts', () => ({ createLoginWindow: builder('login') }));
vi.mock('./onboarding-window.ts', () => ({ createOnboardingWindow: builder('onboarding') }));
vi.mock('./mini-chat.ts', () => ({ dropMiniChatWindow: () => state.calls.push('close quick input') }));
vi.mock('#main/modules/heartbeat/heartbeat.ts', () => ({
  initHeartbeat: () => state.calls.push('start heartbeat'),
  stopHeartbeat: () => state.calls.push('stop heartbeat'),
}));
vi.mock('#main/modules/tabs/tab-controller.ts', () => ({
  getTabController: () => tabs,
}));
vi.mock('#main/modules/store/settings-store.ts', () => ({
  isLoggedIn: () => state.isLoggedIn,
  getLocalStorageConfig: () => ({ isOnboardingCompleted: state.isOnboardingCompleted }),
}));

async function startManager() {
  vi.resetModules();
  return (await import('./window-manager.ts')).windowManager;
}

beforeEach(() => {
  vi.useFakeTimers();
  state.calls = [];
  Object.assign(tabs, { isUnsaved: false, hasPages: true });
  for (const type of ['main', 'login', 'onboarding'] as const) delete windows[type];
});
afterEach(() => vi.useRealTimers());

const states: [isOnboardingCompleted: boolean, isLoggedIn: boolean, type: WindowType][] = [
  [false, true, 'onboarding'],
  [true, false, 'login'],
  [true, true, 'main'],
];
for (const [isOnboardingCompleted, isLoggedIn, type] of states) {
  test(`the first window: ${type}`, async () => {
    Object.assign(state, { isOnboardingCompleted, isLoggedIn });
    const manager = await startManager();
    await Promise.all([manager.createInitialWindow(), manager.createInitialWindow()]);
    expect(manager.getWindowType()).toBe(type);
    expect(state.calls.filter((call) => call.startsWith('create'))).toEqual([`create ${type}`]);
  });
}

async function signIn() {
  state.isLoggedIn = false;
  const manager = await startManager();
  await manager.createInitialWindow();
  windows.login!.emit('ready-to-show');
  await manager.switchToMainWindow();
  windows.main!.emit('ready-to-show');
  return manager;
}

for (const [when, act] of [
  ['its first tab shows its frame', () => tabs.onPageDrawn!()],
  ['it has taken too long', () => vi.advanceTimersByTime(15_000)],
] as const) {
  test(`the main window takes the place of the login window when ${when}`, async () => {
    const manager = await signIn();
    expect([windows.login!.isGone, windows.main!.isShown]).toEqual([false, false]);
    act();
    expect([windows.login!.isGone, windows.main!.isShown]).toEqual([true, true]);
    expect(manager.getWindowType()).toBe('main');
  });
}

test('a token that is refused at once leaves the login window, not none', async () => {
  const manager = await signIn();
  await manager.switchToLoginWindow();
  tabs.onPageDrawn!();
  expect([windows.login!.isGone, windows.main!.isGone]).toEqual([false, true]);
  expect(manager.getWindowType()).toBe('login');
});

test('signing out stops the heartbeat and the tabs before the login window comes', async () => {
  state.isLoggedIn = true;
  const manager = await startManager();
  await manager.createInitialWindow();
  state.calls = [];
  await manager.switchToLoginWindow();
  expect(state.calls).toEqual(['stop heartbeat', 'drop tabs', 'close quick input', 'create login', 'stop heartbeat']);
  expect(windows.main!.isGone).toBe(false);
  windows.login!.emit('ready-to-show');
  expect(windows.main!.isGone).toBe(true);
});

test('a main window with unsaved work waits behind the sign-in window, and goes on when its user is back', async () => {
  state.isLoggedIn = true;
  tabs.isUnsaved = true;
  const manager = await startManager();
  await manager.createInitialWindow();
  await manager.switchToLoginWindow();
  windows.login!.emit('ready-to-show');
  await manager.switchToLoginWindow();
  expect(windows.main!.isGone).toBe(false);
  state.calls = [];
  await manager.switchToMainWindow();
  expect([windows.login!.isGone, windows.main!.isShown, manager.getWindowType()]).toEqual([true, true, 'main']);
  expect(state.calls).toEqual(['auth:callback-success', 'start heartbeat']);
});

test('a user who is signed in after all gets the main window back, and a tab in it', async () => {
  state.isLoggedIn = true;
  const manager = await startManager();
  await manager.createInitialWindow();
  await manager.switchToLoginWindow();
  tabs.hasPages = false;
  state.calls = [];
  await manager.switchToMainWindow();
  expect([windows.login!.isGone, windows.main!.isGone]).toEqual([true, false]);
  expect(state.calls).toEqual(['reload', 'start heartbeat']);
});
