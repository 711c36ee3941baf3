import type { BrowserActionParams } from '#contract/bridge/browser.ts';
import { readInteger } from './agent-arguments.ts';
import type { PageCall } from './page-call.ts';

const DEFAULT_TIMEOUT = 30_000;
const PAUSE = 100;

type Look = { readonly exists: boolean; readonly isVisible: boolean };
const CONDITIONS: Readonly<Record<string, (look: Look) => boolean>> = {
  attached: ({ exists }) => exists,
  detached: ({ exists }) => !exists,
  visible: ({ isVisible }) => isVisible,
  hidden: ({ isVisible }) => !isVisible,
};

/** Waits until an element is in the wanted state; without one, just for the time. */
export async function waitFor(page: PageCall, params: BrowserActionParams) {
  const { selector, state = 'visible' } = params;
  const timeout = readInteger(params.timeout);
  if (!selector && !timeout) throw new Error('Either selector or timeout is required');
  if (!selector) return page.pause(timeout);
  const isReached = CONDITIONS[state] ?? CONDITIONS.attached!;
  const end = performance.now() + (timeout || DEFAULT_TIMEOUT);
  while (performance.now() < end) {
    if (isReached(await page.run('look', selector))) return;
    page.renew();
    await page.pause(PAUSE);
  }
  throw new Error('Error: Polling timeout');
}
