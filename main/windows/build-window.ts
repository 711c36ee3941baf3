import { app, type BrowserWindow, type BrowserWindowConstructorOptions } from 'electron';
import type { PageRoute } from '#contract/routes.ts';
import { getPageURL } from '#main/config/routes.ts';
import { MAIN_WINDOW_TITLE } from '#main/config/windows.ts';
import type { WindowPlace } from './fit-to-screen.ts';
import { loadPage, watchPageLoad } from './load-page.ts';
import { createHiddenPageWindow } from './page-window.ts';
import type { WindowContext, WindowType } from './window-types.ts';

/** On macOS the window's buttons lie inside the page; elsewhere the system draws its usual title bar. */
const getTitleBarStyle = (platform: NodeJS.Platform): BrowserWindowConstructorOptions =>
  platform === 'darwin'
    ? { titleBarStyle: 'hiddenInset', trafficLightPosition: { x: 16, y: 16 } }
    : { titleBarStyle: 'default' };

/** Makes a top-level window, registered before anything is waited for, and starts loading its page. The registry shows it. */
export async function buildWindow(
  context: WindowContext,
  type: WindowType,
  route: PageRoute,
  options: BrowserWindowConstructorOptions & WindowPlace,
  prepare: (window: BrowserWindow) => void,
) {
  const url = getPageURL(route);
  const window = createHiddenPageWindow({
    ...getTitleBarStyle(process.platform),
    title: MAIN_WINDOW_TITLE,
    ...options,
  });
  context.setWindow(type, window);
  watchPageLoad(window, url, '[Window]');
  prepare(window);
  if (await loadPage(window, url)) return;
  console.error(`[Window] The page server does not answer at ${url}`);
  app.quit();
}
