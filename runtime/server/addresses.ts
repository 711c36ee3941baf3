import { pathToFileURL } from 'node:url';

/**
 * Chromium can't be taught a new scheme from outside, so made-up hosts lead to our loopback server. A page is
 * app://./page for the program and http://app.localhost/page for the browser: the same origin at every start, although
 * the port isn't. Local files take the same way. Further hosts of the scheme end in ".app.localhost" on both sides.
 */
export const APP_ORIGIN = 'http://app.localhost';
export const FILE_ORIGIN = 'http://file.localhost';

export function toBrowserUrl(url: string) {
  return url
    .replace(/^app:(?=\/\/[\w-]+\.app\.localhost(?:[/?#]|$))/i, 'http:')
    .replace(/^app:\/\/[^/?#]*(?=[/?#]|$)/i, APP_ORIGIN)
    .replace(/^file:\/\/(?=\/)/i, FILE_ORIGIN);
}

export function toAppUrl(url: string) {
  return url
    .replace(/^http:\/\/app\.localhost(?=[/?#]|$)/, 'app://.')
    .replace(/^http:(?=\/\/[\w-]+\.app\.localhost(?:[/?#]|$))/, 'app:')
    .replace(/^http:\/\/file\.localhost(?=[/?#]|$)/, 'file://');
}

/** A local file by the browser's name for it. Given as an address, that means a web site, and there is none. */
export function isFileInDisguise(url: string) {
  return URL.parse(url)?.origin === FILE_ORIGIN;
}

function isOwnUrl(browserUrl: string) {
  return browserUrl.startsWith(`${APP_ORIGIN}/`) || browserUrl.startsWith(`${FILE_ORIGIN}/`);
}

/** Empty, and open to every view. */
export const START_PAGE = '/.start';

/** A view that starts on the site it is going to show needs one process, not two. */
export function startPageFor(url: string) {
  const browserUrl = toBrowserUrl(url);
  return isOwnUrl(browserUrl) ? new URL(START_PAGE, browserUrl).href : 'about:blank';
}

export function fileUrl(file: string) {
  return pathToFileURL(file).href;
}
