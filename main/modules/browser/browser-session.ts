import { createHash } from 'node:crypto';
import { type DownloadItem, type Session, session } from 'electron';
import { grantNothing } from '#main/modules/permissions/permissions.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { getChromeUserAgent } from './disguise.ts';
import { LocalFiles } from './local-files.ts';

const guarded = new Set<Session>();

/**
 * What the agent's browser keeps: cookies and sign-ins of its own, for each account. Neither the application's storage
 * nor the user's other sign-ins are in there.
 */
export function getBrowserSession(): Session {
  const { realUserID, userID } = getUserInfo();
  const account = createHash('sha256')
    .update(realUserID || userID || '')
    .digest('hex')
    .slice(0, 16);
  const found = session.fromPartition(`persist:agent-browser-${account}`);
  if (!guarded.has(found)) {
    guarded.add(found);
    found.setUserAgent(getChromeUserAgent(process.versions.chrome));
    grantNothing(found);
    askOnceForDownloads(found);
    LocalFiles.guard(found);
  }
  return found;
}

/** The runtime asks the user where to save each download, so a page could ask without end. */
export function askOnceForDownloads(pages: Pick<Session, 'on'>) {
  let asking: DownloadItem | undefined;
  pages.on('will-download', (event, item) => {
    if (asking && !asking.getSavePath()) return event.preventDefault();
    asking = item;
    item.once('done', () => {
      if (asking === item) asking = undefined;
    });
  });
}
