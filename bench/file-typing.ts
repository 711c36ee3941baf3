import { busyClock, withBuiltPage } from './built-page.ts';
import type { Bench } from './file-typing/start.tsx';
import { median, type Measurement } from './measurement.ts';

declare const bench: Bench;

const [LARGE, SMALL] = [20e6, 20e3];
const KEYS = 40;
const PAUSE_MS = 70;
const ROUNDS = 3;
/** So much a page computes in a second in which only the text cursor blinks, and hardly more. */
const RESTING_MS = 25;

export const measurements: readonly Measurement[] = [
  {
    name: 'A letter typed into a log of 20 MB, against one in 20 KB',
    goal: 1.5,
    unit: 'times',
    run: () =>
      withBuiltPage('file-typing', async (page) => {
        const busyTime = await busyClock(page);
        // The first letter has the whole text stored as a draft, half a second later.
        const rest = async () => {
          await page.waitForTimeout(1000);
          for (let [before, now] = [0, await busyTime()]; now - before > RESTING_MS;) {
            await page.waitForTimeout(1000);
            [before, now] = [now, await busyTime()];
          }
        };
        const type = async (size: number) => {
          await page.evaluate((bytes) => bench.open(bytes), size);
          await page.locator('.monaco-editor .view-line').first().click();
          await page.keyboard.type('begin');
          await rest();
          const before = await busyTime();
          await page.keyboard.type('x'.repeat(KEYS), { delay: PAUSE_MS });
          return (await busyTime()) - before;
        };
        const [large, small]: [number[], number[]] = [[], []];
        for (let round = 0; round < ROUNDS; round += 1) {
          small.push(await type(SMALL));
          large.push(await type(LARGE));
        }
        return median(large) / median(small);
      }),
  },
];
