import type { NavigateFunction } from 'react-router';
import { ChatStatus } from '#contract/records/chat.ts';
import { pageUrl } from '#pages/core/page-paths.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { isBrowserFilledIn, isBrowserTakenOver } from '../events/browser-takeover.ts';
import { mayLeavePage } from './leave-guard.ts';

let latestWish = 0;

/** The user asks for a page. What must be found out first may take long: the answer tells whether they still want it. */
export function askForPage(): () => boolean {
  latestWish += 1;
  const wish = latestWish;
  return () => wish === latestWish;
}

/** The tab that is being opened: the second half of a double click opens no other one. */
let newTabPath: string | undefined;

async function openInNewTab(path: string): Promise<void> {
  if (newTabPath === path) return;
  newTabPath = path;
  try {
    await tabAPI.createTab(pageUrl(path));
  } finally {
    newTabPath = undefined;
  }
}

/** The agent's browser would go with its chat, and with it what the user does there. */
async function isTabNeeded(): Promise<boolean> {
  const state = appStore.getState();
  const { currentChatId, chatHistoryMap } = state.history;
  const isRunning = chatHistoryMap[currentChatId ?? 0]?.chat_status === ChatStatus.Generating;
  return isRunning || isBrowserTakenOver(state) || isBrowserFilledIn();
}

/**
 * Opens a page in this tab, or in a new one while a task runs here or the user works in its browser. Answers whether this
 * tab shows it.
 */
export async function openPage(path: string, navigate: NavigateFunction): Promise<boolean> {
  askForPage();
  if (await isTabNeeded()) {
    await openInNewTab(path);
    return false;
  }
  if (!(await mayLeavePage())) return false;
  await navigate(path);
  return true;
}
