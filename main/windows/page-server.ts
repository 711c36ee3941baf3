import { setTimeout as wait } from 'node:timers/promises';

const ANSWER_TIME = 1000;
const PAUSE = 1000;

/** Waits for the page development server of dev builds; answers false when it never came. */
export async function waitForServer(url: string, maxAttempts = 30): Promise<boolean> {
  for (let attempt = 1; attempt <= maxAttempts; attempt++) {
    const answer = await fetch(url, { signal: AbortSignal.timeout(ANSWER_TIME) }).catch(() => undefined);
    await answer?.body?.cancel();
    if (answer?.status === 200) {
      console.log('[Window] The page server is ready');
      return true;
    }
    console.log(`[Window] Waiting for the page server (${attempt}/${maxAttempts})`);
    await wait(PAUSE);
  }
  return false;
}
