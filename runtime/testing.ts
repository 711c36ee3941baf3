import { dialogAnswers, type DialogAnswer } from './desktop/dialog.ts';
import { globalShortcut } from './desktop/global-shortcut.ts';
import { Menu } from './desktop/menu.ts';
import { nativeTheme } from './desktop/native-theme.ts';
import { notifications } from './desktop/notification.ts';
import { powerMonitor } from './desktop/power-monitor.ts';
import { recordedCalls, waitForCall } from './desktop/record.ts';
import { trays } from './desktop/tray.ts';
import { setDisplay } from './windows/display.ts';
import type { BaseWindow } from './windows/base-window.ts';

/**
 * What a test can see and do that the application can't: `app.evaluate(() => standin.testing.…)` in Playwright.
 * Everything is answered at once, in the main process.
 */
export const testing = {
  /** What was asked of the desktop: `{ name: 'shell.openExternal', args: ['https://…'] }`. */
  calls: recordedCalls,
  waitForCall,

  /**
   * Answers the next dialogs in turn: paths for a file dialog, a button's label or number for a message box, null for
   * "cancelled". Without an answer, and without a display, a dialog counts as cancelled.
   */
  answerDialogs: (...answers: DialogAnswer[]) => void dialogAnswers.push(...answers),

  notifications,
  clickNotification: (index = notifications.length - 1) => notifications[index]?.emit('click', {}),
  trays,
  clickTray: () => trays[0]?.emit('click', {}, trays[0].getBounds(), { x: 0, y: 0 }),
  /** Takes the labels from the menu bar down to the item. */
  clickMenu(...labels: string[]) {
    const item = Menu.find(...labels);
    if (!item) throw new Error(`No menu item ${labels.join(' > ')}`);
    item.click();
  },
  /** Another program has these keys: the application can't register them. */
  takeGlobalShortcut: (accelerator: string) => globalShortcut.take(accelerator),
  pressGlobalShortcut: (accelerator: string) => globalShortcut.press(accelerator),
  emitPowerEvent: (name: 'suspend' | 'resume' | 'lock-screen' | 'unlock-screen') => powerMonitor.emit(name),
  setScreenSize: (width: number, height: number) => setDisplay(width, height),
  setSystemDark: (isDark: boolean) => nativeTheme.setSystemDark(isDark),

  /** The window with all its views as a person sees it: a PNG file in base64. */
  captureWindow: (window: Electron.BaseWindow) => (window as unknown as BaseWindow).capture(),
};

declare global {
  var standin: { readonly testing: typeof testing };
}
globalThis.standin = { testing };
