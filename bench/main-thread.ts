import type { Page } from 'playwright';

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds of processor time: of a task, and of its thread until a mark. */
  readonly tdur?: number;
  readonly tts?: number;
}

const MARK = 'round begins';

/** What the page's main thread does meanwhile. */
async function trace(page: Page, work: () => Promise<unknown>): Promise<readonly TraceEvent[]> {
  // What the page before has left behind is not this one's work.
  await page.requestGC();
  const browser = page.context().browser();
  await browser?.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  await page.evaluate((name) => void performance.mark(name), MARK);
  await work();
  const { traceEvents } = JSON.parse(String(await browser?.stopTracing())) as { traceEvents: readonly TraceEvent[] };
  const mark = traceEvents.find(({ name }) => name === MARK);
  return traceEvents.filter(({ pid, tid }) => pid === mark?.pid && tid === mark.tid);
}

/**
 * The milliseconds that each task of the page's main thread computes meanwhile. What other programs of the machine take
 * does not count: a frame is lost when a task alone is longer.
 */
export async function tasksDuring(page: Page, work: () => Promise<unknown>): Promise<readonly number[]> {
  const events = await trace(page, work);
  return events.filter(({ name }) => name.endsWith('RunTask')).map(({ tdur = 0 }) => tdur / 1000);
}

const FRAME = 1000 / 60;

/** How many frames a task fills, and how many are lost to all of them. */
export const framesOf = (task: number): number => task / FRAME;
export const lostFrames = (tasks: readonly number[]): number =>
  tasks.reduce((lost, task) => lost + Math.floor(framesOf(task)), 0);

/** The milliseconds that the page's main thread computes between these two marks, each time that the page sets them. */
export async function timesBetween(
  page: Page,
  marks: readonly [from: string, to: string][],
  work: () => Promise<unknown>,
) {
  const events = await trace(page, work);
  const clocks = (mark: string) => events.filter(({ name }) => name === mark).map(({ tts = 0 }) => tts / 1000);
  return marks.map(([from, to]) => {
    const starts = clocks(from);
    return clocks(to).map((end, index) => end - (starts[index] ?? NaN));
  });
}
