import type { Page } from 'playwright';

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds of processor time. */
  readonly tdur?: number;
}

const MARK = 'round begins';

/**
 * The milliseconds that each task of the page's main thread computes within that time. What other programs of the
 * machine take does not count: a frame is lost when a task alone is longer.
 */
export async function tasksDuring(page: Page, milliseconds: number): Promise<readonly number[]> {
  // What the page before has left behind is not this one's work.
  await page.requestGC();
  const browser = page.context().browser();
  await browser?.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  await page.evaluate((name) => void performance.mark(name), MARK);
  await page.waitForTimeout(milliseconds);
  const { traceEvents } = JSON.parse(String(await browser?.stopTracing())) as { traceEvents: readonly TraceEvent[] };
  const mark = traceEvents.find(({ name }) => name === MARK);
  return traceEvents
    .filter(({ name, pid, tid }) => name.endsWith('RunTask') && pid === mark?.pid && tid === mark.tid)
    .map(({ tdur = 0 }) => tdur / 1000);
}
