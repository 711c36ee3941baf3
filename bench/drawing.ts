import type { Page } from 'playwright';
import { busyClock, withBuiltPage } from './built-page.ts';
import type { Bench } from './drawing/start.tsx';
import { framesOf, lostFrames, tasksDuring } from './main-thread.ts';
import { median, type Measurement } from './measurement.ts';

declare const bench: Bench;

const ROUNDS = 5;
/** Chunks of one round: two seconds, so that all rounds together stream for ten. */
const CHUNKS = 100;
const CHARACTERS = 14;

interface Round {
  /** Milliseconds of processor time that the page's main thread took. */
  readonly busy: number;
  readonly duration: number;
  readonly tasks: readonly number[];
}

interface Drawing {
  readonly idle: readonly Round[];
  readonly short: readonly Round[];
  readonly long: readonly Round[];
  /** The tasks while the rest of a long text appears at once, of each round. */
  readonly ends: readonly (readonly number[])[];
}

async function measure(page: Page): Promise<Drawing> {
  const busyTime = await busyClock(page);
  // Whole samples are typed already: so the same text follows in a short and in a long message.
  const sample = await page.evaluate(() => bench.sampleLength);
  const short = Math.ceil(12_000 / sample) * sample;
  const long = Math.ceil(200_000 / sample) * sample;
  let id = 0;
  const open = async (length: number) => {
    id += 1;
    await page.evaluate(
      async (shown) => {
        bench.show(shown);
        await bench.settle();
      },
      { id, length, isStreaming: true },
    );
  };
  const round = async (size: number, count: number): Promise<Round> => {
    const typed = size && size + count * CHUNKS * CHARACTERS;
    await open(typed);
    let [busy, duration] = [0, 0];
    const tasks = await tasksDuring(page, async () => {
      const before = await busyTime();
      const start = performance.now();
      await page.evaluate(
        ([start, chunks, characters]) => (start ? bench.grow(start, chunks, characters) : bench.pause(chunks * 20)),
        [typed, CHUNKS, CHARACTERS] as const,
      );
      [busy, duration] = [(await busyTime()) - before, performance.now() - start];
    });
    if (typed && !(await page.locator('h1').count())) throw new Error('The page drew no message');
    return { busy, duration, tasks };
  };

  const end = async () => {
    await open(short);
    const showRest = (length: number) => {
      bench.show({ length, isStreaming: false });
      return bench.settle();
    };
    return tasksDuring(page, () => page.evaluate(showRest, long));
  };

  // Once for the compiler, so that it does not count.
  await round(short, 0);
  await round(long, 0);
  const rounds: { idle: Round[]; short: Round[]; long: Round[]; ends: (readonly number[])[] } = {
    idle: [],
    short: [],
    long: [],
    ends: [],
  };
  for (let count = 0; count < ROUNDS; count += 1) {
    rounds.idle.push(await round(0, count));
    rounds.short.push(await round(short, count));
    rounds.long.push(await round(long, count));
    rounds.ends.push(await end());
  }
  return rounds;
}

let measured: Promise<Drawing> | undefined;
const drawing = () => (measured ??= withBuiltPage('drawing', measure));

export const measurements: readonly Measurement[] = [
  {
    name: 'Drawing a chunk of a message at 200 KB, against one at 12 KB',
    goal: 1.3,
    unit: 'times',
    run: async () => {
      const { idle, short, long } = await drawing();
      const work = (rounds: readonly Round[]) => median(rounds.map(({ busy }) => busy));
      return (work(long) - work(idle)) / (work(short) - work(idle));
    },
  },
  {
    name: 'Time that the main thread works while a message of 200 KB grows',
    goal: 0.5,
    unit: 'share',
    run: async () => median((await drawing()).long.map(({ busy, duration }) => busy / duration)),
  },
  {
    name: 'Frames lost while a message of 200 KB grows, beyond those lost without',
    goal: 0.02,
    unit: 'share',
    run: async () => {
      const { idle, long } = await drawing();
      const lost = (rounds: readonly Round[]) =>
        median(rounds.map(({ tasks, duration }) => lostFrames(tasks) / framesOf(duration)));
      return Math.max(0, lost(long) - lost(idle));
    },
  },
  {
    name: 'Longest task while a message grows or the rest of its text appears at once',
    goal: 6,
    unit: 'frames',
    run: async () => {
      const { short, long, ends } = await drawing();
      const longest = ends.map((end, round) =>
        Math.max(...end, ...(short[round]?.tasks ?? []), ...(long[round]?.tasks ?? [])),
      );
      return framesOf(median(longest));
    },
  },
];
