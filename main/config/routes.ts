import { APP_BASE_URL, APP_SCHEME, type PageRoute, SERVED_FILES_PATH } from '#contract/routes.ts';
import { isDev } from './env.ts';

/** The page development server, which serves the pages of dev builds. */
export const DEV_SERVER_URL = process.env.APP_PAGES_ORIGIN || 'http://127.0.0.1:3100';

export function getPageURL(route: PageRoute): string {
  return isDev ? DEV_SERVER_URL + route : APP_BASE_URL + route.slice(1);
}

/** Whether an address belongs to this application's own pages: only they may hold the bridge. */
export function isAppPage(address: string): boolean {
  const url = URL.parse(address);
  if (!url || url.pathname.startsWith(SERVED_FILES_PATH)) return false;
  return isDev ? url.origin === new URL(DEV_SERVER_URL).origin : url.protocol === `${APP_SCHEME}:` && url.host === '.';
}

type Frame = Pick<Electron.WebFrameMain, 'url' | 'origin' | 'parent'>;

/**
 * The same for a frame. One that was written in place, as that of an edited slide, belongs to the page around it, unless a
 * sandbox keeps the two apart.
 */
export function isAppFrame(frame: Frame | null | undefined): boolean {
  if (!frame) return false;
  const { url, origin, parent } = frame;
  const isWrittenInPlace = (!url || url.startsWith('about:')) && origin !== 'null';
  return isWrittenInPlace ? isAppFrame(parent) : isAppPage(url);
}
