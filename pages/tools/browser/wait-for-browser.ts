import { appStore } from '#pages/core/store/app-store.ts';
import { pageUrl } from '#pages/core/page-paths.ts';
import { isBrowserHeld, isBrowserOpen, openBrowser } from './chat-browser.ts';

const LIMIT_MS = 120_000;
const LOOK_EVERY_MS = 100;
/** A tab that shows the chat has taken its browser by then. */
const TAB_LIMIT_MS = 2000;

export const NO_BROWSER = 'Browser not created or destroyed';
const TIMEOUT = 'Browser initialization timeout (120s), cannot execute tool';

/** Answers how long it took: a busy machine takes its time. */
async function pause(): Promise<number> {
  const start = performance.now();
  await new Promise((later) => setTimeout(later, LOOK_EVERY_MS));
  return performance.now() - start;
}

/**
 * Waits until a call may begin on the chat's browser, or `isSettled` says that it need not any more. Answers what keeps
 * it from beginning. While another page has the browser, the call is that page's.
 */
export async function waitForBrowserViewReady(chatId: number, isSettled: () => boolean): Promise<string | undefined> {
  for (let waited = 0, pausedFor = 0; waited < LIMIT_MS && !isSettled(); pausedFor = await pause()) {
    openBrowser(chatId);
    const { browser, history } = appStore.getState();
    const isOpen = isBrowserOpen(chatId);
    if (isOpen && browser.isBrowserViewReady) return undefined;
    if (isOpen && browser.isHeldHere) waited += pausedFor;
    const isLeft = !isOpen && history.openingChatId !== chatId;
    if (isLeft && !(await isBrowserHeld(chatId))) return NO_BROWSER;
  }
  return isSettled() ? undefined : TIMEOUT;
}

/** The quick-input window has no browser: a tab of the main window does the work, if need be a new one. */
export async function leaveToTab(chatId: number, isSettled: () => boolean): Promise<string | undefined> {
  let hasAsked = false;
  for (let waited = 0, pausedFor = 0; waited < LIMIT_MS && !isSettled(); pausedFor = await pause()) {
    if (await isBrowserHeld(chatId)) continue;
    waited += pausedFor;
    if (waited < TAB_LIMIT_MS || hasAsked) continue;
    hasAsked = true;
    const { error } = await tabAPI.createTab(pageUrl(`/chat?id=${chatId}`));
    if (error) return error;
  }
  return isSettled() ? undefined : TIMEOUT;
}
