import { busyClock, withBuiltPage } from './built-page.ts';
import { ratio, type Measurement } from './measurement.ts';
import type { Bench } from './slides/start.tsx';

declare const bench: Bench;

const ROUNDS = 9;
const ELEMENTS = 300;

export const measurements: readonly Measurement[] = [
  {
    name: 'A slide in the editor, against the same page in a bare frame',
    goal: 2,
    unit: 'times',
    run: () =>
      withBuiltPage('slides', async (page) => {
        const open = () => page.evaluate((elements) => bench.openEdited(elements), ELEMENTS);
        const openBare = () => page.evaluate((elements) => bench.openBare(elements), ELEMENTS);
        // Once for the compiler, so that it does not count.
        await open();
        return ratio(open, openBare, ROUNDS);
      }),
  },
  {
    name: 'Collecting an edited slide for Save, against opening it',
    goal: 1,
    unit: 'times',
    run: () =>
      withBuiltPage('slides', (page) =>
        ratio(
          () => page.evaluate((elements) => bench.collect(elements), ELEMENTS),
          () => page.evaluate((elements) => bench.openEdited(elements), ELEMENTS),
          ROUNDS,
        ),
      ),
  },
  {
    name: 'A step of a drag on a slide of 2,000 elements, against one of 30',
    goal: 1.5,
    unit: 'times',
    run: () =>
      withBuiltPage('slides', async (page) => {
        const busyTime = await busyClock(page);
        const drag = async (elements: number) => {
          await page.evaluate((count) => bench.openEdited(count), elements);
          await page.evaluate(() => bench.drag());
          const before = await busyTime();
          await page.evaluate(() => bench.drag());
          return (await busyTime()) - before;
        };
        return ratio(
          () => drag(2000),
          () => drag(30),
          ROUNDS,
        );
      }),
  },
];
