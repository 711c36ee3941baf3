import type { BrowserBounds, BrowserViewState } from '#contract/bridge/browser.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { isPageCovered } from '#pages/core/covered-page.ts';
import { guardEnding } from '#pages/core/guard-ending.ts';
import { holdLock } from '#pages/core/hold-lock.ts';
import { retry } from '#pages/core/retry.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { browserActions } from './browser-slice.ts';
import { oneByOne } from './one-by-one.ts';

const MAX_ATTEMPTS = 60;
const RETRY_PAUSE_MS = 500;
/** Out there nobody sees the view, but it keeps its size: the agent works on. */
const OUT_OF_SIGHT = { x: -10_000, y: -10_000 };

const lockName = (chatId: number) => `agent-browser:${chatId}`;

let place: BrowserBounds = { ...OUT_OF_SIGHT, width: 800, height: 600 };
/** The chat whose browser this page has, or gets when the other page that shows the chat leaves it. */
let openChatId: number | undefined;
const inTurn = oneByOne();

/** Makes a view or ends one; the last is gone before the next comes. */
function changeViews(change: () => Promise<unknown>): void {
  inTurn(change).catch((error: unknown) => console.error('[BrowserView] Failed:', error));
}

/** Whether a page has the browser of a chat, this one or another. */
export async function isBrowserHeld(chatId: number): Promise<boolean> {
  const { held = [] } = await navigator.locks.query();
  return held.some(({ name }) => name === lockName(chatId));
}

/** Whether this page has the browser of a chat, or waits for it. */
export const isBrowserOpen = (chatId: number): boolean => openChatId === chatId;

/** Opens the agent's browser of the open chat, if it isn't there yet. It lives until the chat is left. */
export function openBrowser(chatId: number): void {
  const isShown = () => appStore.getState().history.currentChatId === chatId;
  if (openChatId === chatId || !isShown()) return;
  openChatId = chatId;
  const visit = new AbortController();
  const letGo = holdLock(lockName(chatId), () => {
    appStore.dispatch(browserActions.setHeldHere(true));
    changeViews(() => makeViews(visit.signal));
  });
  const stopWatching = appStore.subscribe(() => {
    if (isShown()) return;
    stopWatching();
    openChatId = undefined;
    visit.abort();
    letGo();
    const { isHeldHere } = appStore.getState().browser;
    appStore.dispatch(browserActions.resetBrowser());
    if (isHeldHere) changeViews(() => browserAPI.destroy());
  });
}

/** Calls may begin when the page is there. What the user sees of the agent's work on it comes after. */
async function makeViews(visit: AbortSignal): Promise<void> {
  if (!(await makeAtLast(() => browserAPI.create(place), visit))) return;
  followPage(visit);
  guardForms(visit);
  tellWhoActs(visit);
  // The panel may have moved since.
  await browserAPI.setBounds(place);
  if (visit.aborted) return;
  appStore.dispatch(browserActions.setBrowserViewReady(true));
  await makeAtLast(() => browserAPI.overlayCreate({ bounds: place }), visit);
}

/** The shell keeps the pages of the agent's browser from the user's clipboard and files while the agent works in it. */
function tellWhoActs(visit: AbortSignal): void {
  let isAgents = false;
  const tell = () => {
    const { chatHistoryMap, currentChatId } = appStore.getState().history;
    const isWorking = chatHistoryMap[currentChatId ?? 0]?.chat_status === ChatStatus.Generating;
    if (isWorking === isAgents || visit.aborted) return;
    isAgents = isWorking;
    void browserAPI.setAgentControl(isAgents);
  };
  tell();
  visit.addEventListener('abort', appStore.subscribe(tell), { once: true });
}

/** Tries again for a while, as long as the chat is open. */
async function makeAtLast(make: () => Promise<Outcome>, visit: AbortSignal): Promise<boolean> {
  if (visit.aborted) return false;
  const attempt = async () => {
    const answer = await make();
    if (!answer.success) throw new Error(`The agent's browser could not be made: ${answer.error}`);
    return true;
  };
  const pauses = { tries: MAX_ATTEMPTS, firstPause: RETRY_PAUSE_MS, longestPause: RETRY_PAUSE_MS };
  return Boolean(await retry(attempt, { ...pauses, isWanted: () => !visit.aborted })) && !visit.aborted;
}

function followPage(visit: AbortSignal): void {
  const update = (...changes: Parameters<typeof browserActions.updateViewState>) =>
    void appStore.dispatch(browserActions.updateViewState(...changes));
  /** What else the answer says may be older than the page's last event. */
  const updateHistory = async () => {
    const state = await readState();
    if (state && !visit.aborted) update({ canGoBack: state.canGoBack, canGoForward: state.canGoForward });
  };
  const subscriptions = [
    browserAPI.onLoadStart(({ url }) => update({ isLoading: true, url })),
    browserAPI.onLoadFinish(({ url, title }) => {
      update({ isLoading: false, url, title });
      void updateHistory();
    }),
    browserAPI.onNavigate(({ url, title }) => {
      update({ url, title });
      void updateHistory();
    }),
    ...(desktopPlatform.isDev ? [browserAPI.onLog(({ level, message }) => console[level](message))] : []),
  ];
  visit.addEventListener('abort', () => subscriptions.forEach((unsubscribe) => unsubscribe()), { once: true });
}

/** What the user fills in there would be lost with this page: its tab is neither closed nor loaded again unasked. */
function guardForms(visit: AbortSignal): void {
  let letGo = () => {};
  const follow = (isFilledIn: boolean) => {
    letGo();
    letGo = isFilledIn ? guardEnding() : () => {};
  };
  const unsubscribe = browserAPI.onFilledIn(follow);
  const end = () => {
    unsubscribe();
    letGo();
  };
  visit.addEventListener('abort', end, { once: true });
}

/** Lays the browser over this part of the window, or takes it out of sight. */
export function placeBrowser(bounds: BrowserBounds | undefined): void {
  const next = bounds ?? { ...place, ...OUT_OF_SIGHT };
  const hasMoved = (Object.keys(next) as (keyof BrowserBounds)[]).some((side) => next[side] !== place[side]);
  place = next;
  if (hasMoved && appStore.getState().browser.isBrowserViewReady) void browserAPI.setBounds(place);
}

/** Whether anybody can look on: the browser is on the screen, and no other tab over it. */
export const isBrowserSeen = (): boolean => place.x >= 0 && !isPageCovered();

/** Asks the shell how the browser stands. */
export async function refreshState(): Promise<void> {
  const state = await readState();
  if (state) appStore.dispatch(browserActions.updateViewState(state));
}

async function readState(): Promise<BrowserViewState | undefined> {
  const state = await browserAPI.getState().catch(() => undefined);
  return state && !('success' in state) ? state : undefined;
}
