import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { NavigateAnswer, NavigateParams } from '#contract/bridge/browser.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { failure } from '#main/utils/failure.ts';
import type { LivePage } from './browser-controller.ts';
import type { PageCall } from './page-call.ts';
import { STILL_LOADING } from './page-connection.ts';

const PAGE_LOAD_TIMEOUT = 30_000;
const TOO_LONG =
  `Page load timeout (${PAGE_LOAD_TIMEOUT / 1000}s). The page may still be loading. You can try reload() to refresh ` +
  'the page, or proceed with other actions if the page is already usable.';

/** Anything else could start programs, or reach into this application. */
const mayVisit = (url: string) => /^(https?:|file:|about:blank$)/i.test(url);

/** As somebody types it: "docs.example.com", "localhost:3000". */
const WITHOUT_SCHEME = /^([\w-]+(\.[\w-]+)+|localhost|\[[\da-f:]+\])(:\d+)?([/?#]|$)/i;
const OF_THIS_NETWORK = /^(localhost|[\w.-]+\.localhost|\d+\.\d+\.\d+\.\d+|\[)/i;
function completeAddress(address: string): string {
  if (!WITHOUT_SCHEME.test(address)) return address;
  return `${OF_THIS_NETWORK.test(address) ? 'http' : 'https'}://${address}`;
}

/** The load was broken off: the address was that of a file, or a click just before was still bringing another page. */
const isAborted = (error: unknown) => /ERR_ABORTED/.test(String(error));

/** Some of a page may never come, such as an advertisement in a frame. The rest can be used all the same. */
async function load({ page, connection }: LivePage, call: PageCall, url: string): Promise<void> {
  const over = new AbortController();
  let hasCome = false;
  page.once('did-navigate', () => (hasCome = true));
  const isWhole = page.loadURL(url).then(
    () => true,
    async (error: unknown) => {
      if (!hasCome || !isAborted(error)) throw error;
      // The page has sent us on to another one before all of it was there.
      if (page.isLoading()) await once(page, 'did-stop-loading', { signal: over.signal });
      return true;
    },
  );
  const isUsable = connection.waitForUse(call, over.signal).then(() => false);
  const loaded = call.limit(Promise.race([isWhole, isUsable]), PAGE_LOAD_TIMEOUT, TOO_LONG);
  if (!(await loaded.finally(() => over.abort()))) connection.tell(STILL_LOADING);
}

/** Waits until the page is there. One that takes too long goes on loading. */
export async function navigate(live: LivePage, { url: given, folder }: NavigateParams): Promise<NavigateAnswer> {
  const { page, files, connection } = live;
  const url = completeAddress(given.trim());
  const start = performance.now();
  const answer = () => ({
    url: (!page.isDestroyed() && page.getURL()) || url,
    title: page.isDestroyed() ? '' : page.getTitle(),
    duration: Math.round(performance.now() - start),
  });
  try {
    if (!URL.canParse(url)) throw new Error(`This is no address: "${given}"`);
    if (!mayVisit(url)) throw new Error(`Only web pages and local files can be opened, not ${url}`);
    await files.allow(url, folder);
    await connection.makeRoom();
    await connection.run(async (call) => {
      try {
        await load(live, call, url);
      } catch (error) {
        if (!isAborted(error) || (await connection.isDownloading())) throw error;
        await call.pause(0); // ends the call if the user has taken the browser over meanwhile
        await load(live, call, url);
      }
    });
    return { success: true, ...answer() };
  } catch (error) {
    if (isAborted(error) && (await connection.isDownloading())) return { success: true, isDownload: true, ...answer() };
    return { ...failure(error), ...answer() };
  }
}

/** These only set out: how it went is told by the page's events. */
export async function goBack({ page, connection }: LivePage): Promise<Outcome> {
  if (!page.navigationHistory.canGoBack()) return failure('Cannot go back');
  await connection.makeRoom();
  page.navigationHistory.goBack();
  return { success: true };
}
export async function goForward({ page, connection }: LivePage): Promise<Outcome> {
  await connection.makeRoom();
  await connection.waitForLoad(); // a step that comes while the last one is under way can get lost
  if (!page.navigationHistory.canGoForward()) return failure('Cannot go forward');
  page.navigationHistory.goForward();
  return { success: true };
}

/** By then a busy machine has begun, too. */
const LONGEST_START = 5000;
const CAME_OF_FORM =
  'It shows what a form has brought, and would send that form once more. Go to its address instead, or fill the form in anew';

export async function reload({ page, connection }: LivePage): Promise<Outcome> {
  await connection.makeRoom();
  const over = new AbortController();
  const begins = once(page, 'did-start-navigation', { signal: over.signal });
  page.reload();
  // Electron leaves such a page as it is without a word.
  const hasBegun = await Promise.race([begins, sleep(LONGEST_START, false)]).finally(() => over.abort());
  return hasBegun ? { success: true } : failure(CAME_OF_FORM);
}
