import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { basename, join, parse } from 'node:path';
import { app, type DownloadItem, type Session, session, type WebContents } from 'electron';
import { grantNothing } from '#main/modules/permissions/permissions.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { getChromeUserAgent } from './disguise.ts';
import { LocalFiles } from './local-files.ts';
import { PageConnection } from './page-connection.ts';

/** How often a download of the agent is looked at. */
const LOOK_TIME = 30_000;
/** What is made while it is sent has no known length, and may take that long. */
const ENDLESS_TIME = 600_000;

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
    found.on('will-download', guardDownloads());
    LocalFiles.guard(found);
  }
  return found;
}

/**
 * What a session does with downloads. The runtime asks the user where to save each, so a page could ask without end.
 * While the agent has the browser nobody is asked: one file after the other goes to the user's downloads.
 */
export function guardDownloads() {
  let last: DownloadItem | undefined;
  return (event: Electron.Event, item: DownloadItem, page: WebContents) => {
    const agent = PageConnection.ofAgent(page);
    if (last && (agent || !last.getSavePath())) {
      agent?.tell('A file was refused: another one is still being saved');
      return event.preventDefault();
    }
    last = item;
    item.once('done', (_event, state) => {
      if (last === item) last = undefined;
      if (state !== 'completed') agent?.tell(`The file ${item.getSavePath()} could not be saved`);
    });
    if (!agent) return undefined;
    const path = findFreePath(app.getPath('downloads'), basename(item.getFilename()));
    item.setSavePath(path);
    endWithAgent(item, page);
    return agent.noteDownload(path);
  };
}

/**
 * Nobody sees these downloads, so nobody could end them. What stands still is given up; so is a file of unknown length
 * that has grown for very long when the agent no longer has the browser. Others are saved to their end.
 */
function endWithAgent(item: DownloadItem, page: WebContents) {
  let received = -1;
  const start = Date.now();
  const timer = setInterval(() => {
    const before = received;
    received = item.getReceivedBytes();
    const seemsEndless = !item.getTotalBytes() && Date.now() - start >= ENDLESS_TIME;
    if (received === before || (seemsEndless && !PageConnection.ofAgent(page))) item.cancel();
  }, LOOK_TIME);
  item.once('done', () => clearInterval(timer));
}

function findFreePath(folder: string, file: string): string {
  const { name, ext } = parse(file);
  let path = join(folder, file);
  for (let number = 1; existsSync(path); number += 1) path = join(folder, `${name} (${number})${ext}`);
  return path;
}
