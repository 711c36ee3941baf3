import { type DownloadItem, session } from 'electron';
import { guardDownloads } from '#main/modules/browser/browser-session.ts';

/** Our own pages save what they have fetched. */
const isOurs = (item: DownloadItem) => /^blob:(?!null\/)/.test(item.getURL());

let mayComeLate = false;
export function allowLateDownload() {
  mayComeLate = true;
}

/**
 * Pages that the agent wrote may save files, one at a time, and the user is asked where to. That takes a press in the page:
 * what is long in the making may come late, but only once for each, so nobody is asked without end.
 */
export function guardServedDownloads() {
  const guard = guardDownloads();
  session.defaultSession.on('will-download', (event, item, page) => {
    if (isOurs(item)) return;
    const isAsked = item.hasUserGesture();
    if (!isAsked && !mayComeLate) return event.preventDefault();
    mayComeLate = isAsked;
    guard(event, item, page);
  });
}
