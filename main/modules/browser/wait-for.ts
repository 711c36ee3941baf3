import type { BrowserActionParams } from '#contract/bridge/browser.ts';
import { readInteger } from './agent-arguments.ts';
import { type PageCall, SILENT } from './page-call.ts';
import { WAS_REPLACED } from './page-world.ts';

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
  let silence: Error | undefined;
  while (performance.now() < end) {
    try {
      if (isReached(await page.run('look', selector))) return;
      silence = undefined;
    } catch (error) {
      // A large page is busy for long while it starts, and that is what is waited for.
      const isComing = (error as Error).message === SILENT || WAS_REPLACED.test(String(error));
      if (!isComing) throw error;
      silence = error as Error;
    }
    page.renew();
    await page.pause(PAUSE);
  }
  throw silence ?? new Error('Error: Polling timeout');
}
