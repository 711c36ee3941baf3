import type { Page } from 'playwright';
import { busyClock, withBuiltPage } from './built-page.ts';
import { median, ratio, type Measurement } from './measurement.ts';
import type { Bench } from './panel/start.tsx';

declare const bench: Bench;

const ROUNDS = 5;
/** Chunks of one round: two seconds. */
const CHUNKS = 100;
const CHARACTERS = 14;
const SHORT = 12_000;
const LONG = 1_000_000;

interface Round {
  /** Milliseconds that the page's main thread took. */
  readonly busy: number;
  readonly duration: number;
}

async function measureFiles(page: Page) {
  const busyTime = await busyClock(page);
  const round = async (size: number): Promise<Round> => {
    await page.evaluate((length) => bench.openFile(length), size);
    const before = await busyTime();
    const start = performance.now();
    await page.evaluate(([chunks, characters]) => bench.grow(chunks, characters), [CHUNKS, CHARACTERS] as const);
    return { busy: (await busyTime()) - before, duration: performance.now() - start };
  };
  await round(SHORT);
  const rounds: { readonly short: Round[]; readonly long: Round[] } = { short: [], long: [] };
  for (let count = 0; count < ROUNDS; count += 1) {
    rounds.short.push(await round(SHORT));
    rounds.long.push(await round(LONG));
  }
  return rounds;
}

let measured: ReturnType<typeof measureFiles> | undefined;
const files = () => (measured ??= withBuiltPage('panel', measureFiles));

/** In a chat of each length, what the page computes for clicks on some of the last steps. */
function measureClicks(): Promise<number> {
  return withBuiltPage('panel', async (page) => {
    const busyTime = await busyClock(page);
    const click = async (count: number) => {
      await page.evaluate((steps) => bench.openSteps(steps), count);
      const times: number[] = [];
      for (let place = 2; place < 12; place += 1) {
        await page.evaluate((step) => bench.aimAt(step), count - place);
        const before = await busyTime();
        await page.evaluate((step) => bench.pickStep(step), count - place);
        times.push((await busyTime()) - before);
      }
      // Other programs push the page's data out of the processor's caches, which only adds to the time.
      return Math.min(...times);
    };
    await click(20);
    return ratio(
      () => click(2000),
      () => click(20),
    );
  });
}

export const measurements: readonly Measurement[] = [
  {
    name: 'A chunk of a file of 1 MB in the panel, against one at 12 KB',
    goal: 1.3,
    unit: 'times',
    run: async () => {
      const { short, long } = await files();
      return median(long.map(({ busy }) => busy)) / median(short.map(({ busy }) => busy));
    },
  },
  {
    name: 'Time that the main thread works while a file of 1 MB grows in the panel',
    goal: 0.5,
    unit: 'share',
    run: async () => median((await files()).long.map(({ busy, duration }) => busy / duration)),
  },
  {
    name: 'A click on a step in a chat of 2,000 steps, against one of 20',
    goal: 1.5,
    unit: 'times',
    run: measureClicks,
  },
  {
    name: '5 MB of command output in the panel, against one plain element',
    goal: 0.5,
    unit: 'times',
    run: () =>
      withBuiltPage('panel', (page) =>
        ratio(
          () => page.evaluate(() => bench.showOutput()),
          () => page.evaluate(() => bench.showPlain()),
        ),
      ),
  },
];
