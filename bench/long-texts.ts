import type { Page } from 'playwright';
import { busyClock, withBuiltPage } from './built-page.ts';
import type { Bench } from './long-texts/start.tsx';
import { median, ratio, type Measurement } from './measurement.ts';

declare const bench: Bench;

const ROUNDS = 5;
const CHUNKS = 50;
/** What a tool call brings at a time while it is written. */
const CHARACTERS = 100;

type GrowingView = 'editor' | 'output';

interface Growth {
  /** Milliseconds of the main thread for each chunk. */
  readonly short: number;
  readonly long: number;
  readonly busyShare: number;
}

async function measureGrowth(page: Page, view: GrowingView): Promise<Growth> {
  const busyTime = await busyClock(page);
  const round = async (length: number) => {
    await page.evaluate(([shown, size]) => bench.open(shown, size), [view, length] as const);
    if (view === 'editor') await page.locator('.monaco-editor .view-line').first().waitFor();
    await page.waitForTimeout(1500);
    const before = await busyTime();
    const start = performance.now();
    await page.evaluate(([chunks, size]) => bench.grow(chunks, size), [CHUNKS, CHARACTERS] as const);
    return { busy: (await busyTime()) - before, duration: performance.now() - start };
  };
  await round(12_000);
  const short: number[] = [];
  const long: number[] = [];
  const shares: number[] = [];
  for (let count = 0; count < ROUNDS; count += 1) {
    short.push((await round(12_000)).busy);
    const { busy, duration } = await round(1_000_000);
    long.push(busy);
    shares.push(busy / duration);
  }
  return { short: median(short) / CHUNKS, long: median(long) / CHUNKS, busyShare: median(shares) };
}

const measured = new Map<GrowingView, Promise<Growth>>();
function growthOf(view: GrowingView): Promise<Growth> {
  const growth = measured.get(view) ?? withBuiltPage('long-texts', (page) => measureGrowth(page, view));
  measured.set(view, growth);
  return growth;
}

const growing = (name: string, view: GrowingView, goal: number): readonly Measurement[] => [
  {
    name: `A chunk of ${name} at 1 MB, against one at 12 KB`,
    goal,
    unit: 'times',
    run: async () => {
      const { short, long } = await growthOf(view);
      return long / short;
    },
  },
  {
    name: `Time that the main thread works while ${name} grows at 1 MB`,
    goal: 0.5,
    unit: 'share',
    run: async () => (await growthOf(view)).busyShare,
  },
];

export const measurements: readonly Measurement[] = [
  ...growing('a file in the code view', 'editor', 1.3),
  ...growing('the output of a command', 'output', 2),
  {
    name: '5 MB of finished output, against the same text in one element',
    goal: 0.5,
    unit: 'times',
    run: () =>
      withBuiltPage('long-texts', (page) => {
        const open = (view: 'output' | 'plain') => () => page.evaluate((shown) => bench.open(shown, 5_000_000), view);
        return ratio(open('output'), open('plain'), ROUNDS);
      }),
  },
];
