import { BrowserWindow, type BrowserWindowConstructorOptions } from 'electron';
import { reviveAfterCrash } from '#main/modules/crashes/revive-page.ts';
import { getBackgroundColor } from '#main/utils/background-color.ts';
import { keepToAppPages } from '#main/utils/keep-to-app-pages.ts';
import { bridgePreferences } from '#main/utils/web-preferences.ts';
import { showWindow } from './show-window.ts';

/** Makes a window for a page with the bridge. It appears with its first frame, so that nobody sees it empty. */
export function createPageWindow(options: BrowserWindowConstructorOptions & { title: string }): BrowserWindow {
  const window = new BrowserWindow({
    backgroundColor: getBackgroundColor(),
    webPreferences: bridgePreferences(),
    ...options,
    show: false,
  });
  window.once('ready-to-show', () => showWindow(window));
  // The window keeps its own title, whatever its page is called.
  window.on('page-title-updated', (event) => event.preventDefault());
  keepToAppPages(window.webContents);
  reviveAfterCrash(window.webContents);
  return window;
}
