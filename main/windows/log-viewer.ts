import { BrowserWindow } from 'electron';
import { isStaging, isTest } from '#main/config/env.ts';
import { getPageURL } from '#main/config/routes.ts';
import { getBackgroundColor } from '#main/utils/background-color.ts';
import { bridgePreferences } from '#main/utils/web-preferences.ts';
import { keepToAppPages } from '#main/utils/keep-to-app-pages.ts';
import { loadPage } from './load-page.ts';
import { showWhenReady, showWindow } from './show-window.ts';

let logViewerWindow: BrowserWindow | undefined;

/** Opens the log viewer, or shows the one that is open. */
export async function createLogViewerWindow() {
  if (!isTest && !isStaging) {
    console.warn('[LogViewer] Only available in test or staging environment');
    return;
  }
  if (logViewerWindow) {
    showWindow(logViewerWindow);
    return;
  }
  const window = new BrowserWindow({
    width: 1200,
    height: 800,
    minWidth: 800,
    minHeight: 600,
    title: 'Log Viewer',
    backgroundColor: getBackgroundColor(),
    show: false,
    webPreferences: bridgePreferences(),
  });
  logViewerWindow = window;
  console.log('[LogViewer] Window created');
  window.once('closed', () => {
    logViewerWindow = undefined;
    console.log('[LogViewer] Window closed');
  });
  showWhenReady(window);
  keepToAppPages(window.webContents);
  await loadPage(window, getPageURL('/log-viewer'));
}
