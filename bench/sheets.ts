import { utils, write } from '@e965/xlsx';
import JSZip from 'jszip';
import type { Page } from 'playwright';
import { busyClock, withBuiltPage } from './built-page.ts';
import { median, ratio, type Measurement } from './measurement.ts';
import type { Bench } from './sheets/start.tsx';

declare const bench: Bench;

const COLUMNS = 20;
const [MANY, FEW] = [50_000, 300];
/** As many cells as are worked out at all. */
const CALCULATED = 10_000;
const STEPS = 40;
const SCROLLS = 5;
const ROUNDS = 3;

function makeSheet(rows: number): Buffer {
  const cells = Array.from({ length: rows }, (_, row) =>
    Array.from({ length: COLUMNS }, (_column, column) => (column % 3 ? row * column + 0.5 : `Line ${row}, ${column}`)),
  );
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(cells), 'Ferries');
  return write(book, { type: 'buffer', bookType: 'xlsx', compression: true }) as Buffer;
}

/** As the usual libraries write it: the results of the formulas are left to whoever opens the file. */
async function makeUncalculated(rows: number): Promise<Buffer> {
  const cells = Array.from({ length: rows }, (_, row) => [
    row + 0.5,
    ...Array.from({ length: COLUMNS - 1 }, (_column, column) => ({ t: 'n', v: 0, f: `A${row + 1}*${column + 2}` })),
  ]);
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(cells), 'Ferries');
  const file = await JSZip.loadAsync(write(book, { type: 'buffer', bookType: 'xlsx' }) as Buffer);
  const text = (await file.file('xl/workbook.xml')?.async('string')) ?? '';
  file.file('xl/workbook.xml', text.replace('</sheets>', '</sheets><calcPr fullCalcOnLoad="1"/>'));
  return file.generateAsync({ type: 'nodebuffer', compression: 'DEFLATE' });
}

/** Writing the large one takes longer than all rounds of reading it. */
let files: readonly (readonly [rows: number, body: Buffer])[] | undefined;

const withSheets = <T>(work: (page: Page) => Promise<T>) =>
  withBuiltPage('sheets', async (page) => {
    files ??= [MANY, FEW].map((rows) => [rows, makeSheet(rows)] as const);
    for (const [rows, body] of files) await page.route(`**/${rows}.xlsx`, (route) => route.fulfill({ body }));
    await page.evaluate((address) => bench.open(address), `/${FEW}.xlsx`);
    return work(page);
  });

export const measurements: readonly Measurement[] = [
  {
    name: `A sheet of ${MANY} rows on screen, against the bare reader`,
    goal: 1.3,
    unit: 'times',
    run: () =>
      withSheets((page) =>
        ratio(
          () => page.evaluate((address) => bench.open(address), `/${MANY}.xlsx`),
          () => page.evaluate((address) => bench.readBare(address), `/${MANY}.xlsx`),
          ROUNDS,
        ),
      ),
  },
  {
    name: `A step of scrolling in ${MANY} rows, against one in ${FEW}`,
    goal: 1.3,
    unit: 'times',
    run: () =>
      withSheets(async (page) => {
        const busyTime = await busyClock(page);
        const scroll = async (rows: number) => {
          await page.evaluate((address) => bench.open(address), `/${rows}.xlsx`);
          const times: number[] = [];
          for (let round = 0; round < SCROLLS; round += 1) {
            const before = await busyTime();
            await page.evaluate((steps) => bench.scroll(steps), STEPS);
            times.push((await busyTime()) - before);
          }
          return median(times);
        };
        const few = await scroll(FEW);
        return (await scroll(MANY)) / few;
      }),
  },
  {
    name: `The results of ${CALCULATED * (COLUMNS - 1)} formulas on screen, against the bare reader`,
    goal: 10,
    unit: 'times',
    run: () =>
      withSheets(async (page) => {
        const body = await makeUncalculated(CALCULATED);
        await page.route('**/formulas.xlsx', (route) => route.fulfill({ body }));
        return ratio(
          () => page.evaluate((address) => bench.open(address), '/formulas.xlsx'),
          () => page.evaluate((address) => bench.readBare(address), '/formulas.xlsx'),
          ROUNDS,
        );
      }),
  },
];
