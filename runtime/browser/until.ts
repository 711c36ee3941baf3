import { setTimeout as sleep } from 'node:timers/promises';

/** Repeats until there is a result; failures count as "not yet". */
export async function until<T>(what: string, attempt: () => Promise<T>, timeLimit = 300_000): Promise<NonNullable<T>> {
  const end = Date.now() + timeLimit;
  let cause: unknown;
  for (;;) {
    const result = await attempt().catch((error: unknown) => void (cause = error));
    if (result) return result;
    if (Date.now() > end) throw new Error(`Chromium gave no ${what} in ${timeLimit} ms`, { cause });
    await sleep(10);
  }
}
