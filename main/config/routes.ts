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
