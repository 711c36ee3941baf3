import type { BrowserWindow } from 'electron';
import { isStaging, isTest } from '#main/config/env.ts';
import { getPageURL } from '#main/config/routes.ts';
import { loadPage } from './load-page.ts';
import { createPageWindow } from './page-window.ts';
import { showWindow } from './show-window.ts';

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
  const size = { width: 1200, height: 800, minWidth: 800, minHeight: 600 };
  const window = createPageWindow({ ...size, title: 'Log Viewer' });
  logViewerWindow = window;
  console.log('[LogViewer] Window created');
  window.once('closed', () => {
    logViewerWindow = undefined;
    console.log('[LogViewer] Window closed');
  });
  await loadPage(window, getPageURL('/log-viewer'));
}
