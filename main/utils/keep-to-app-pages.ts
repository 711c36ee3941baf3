import type { WebContents } from 'electron';
import { isAppPage } from '#main/config/routes.ts';
import { followOutside } from './open-outside.ts';

/**
 * A page with the bridge can run commands and read files, so no link, script or redirect may put a foreign page in its
 * place: outside addresses go to the system, every other is dropped. An app page that asks for a window of its own is
 * handed to `openAppPage`; without that it gets the window, which is kept to app pages as well.
 */
export function keepToAppPages(page: WebContents, openAppPage?: (address: string) => void) {
  const stay = (details: Electron.Event<{ url: string; isMainFrame: boolean }>) => {
    if (!details.isMainFrame || isAppPage(details.url)) return;
    details.preventDefault();
    followOutside(details.url);
  };
  page.on('will-navigate', stay);
  page.on('will-redirect', stay);
  page.setWindowOpenHandler(({ url }) => {
    if (!isAppPage(url)) followOutside(url);
    else if (openAppPage) openAppPage(url);
    else return { action: 'allow' };
    return { action: 'deny' };
  });
  page.on('did-create-window', (window) => keepToAppPages(window.webContents));
}
