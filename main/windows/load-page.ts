import { setTimeout as wait } from 'node:timers/promises';
import type { BrowserWindow } from 'electron';
import { isDev } from '#main/config/env.ts';
import { waitForServer } from './page-server.ts';

/** The code of a load that a newer one took over. */
const ABORTED = -3;
const SERVER_PAUSE = 500;
const RETRY_PAUSE = 2000;

/** Starts loading a page, in dev builds once the page server is there; answers false when that never came. */
export async function loadPage(window: BrowserWindow, url: string): Promise<boolean> {
  if (isDev) {
    if (!(await waitForServer(url.replace(/\?.*/, '')))) return false;
    await wait(SERVER_PAUSE);
  }
  // How the load went is told by the page's events.
  if (!window.isDestroyed()) void window.loadURL(url).catch(() => {});
  return true;
}

/** Logs failed loads; dev builds, whose page server may be starting again, then repeat them. */
export function watchPageLoad(window: BrowserWindow, url: string, tag: string) {
  window.webContents.on('did-fail-load', (_event, code, description, address, isMainFrame) => {
    if (!isMainFrame) return;
    console.error(`${tag} Failed to load: ${address}, Error: ${description} (${code})`);
    if (!isDev || code === ABORTED) return;
    setTimeout(() => {
      if (!window.isDestroyed()) void window.loadURL(url).catch(() => {});
    }, RETRY_PAUSE);
  });
}
