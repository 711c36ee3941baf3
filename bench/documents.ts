import { readFile } from 'node:fs/promises';
import JSZip from 'jszip';
import type { Page } from 'playwright';
import { withBuiltPage } from './built-page.ts';
import type { Bench } from './documents/start.ts';
import { type Measurement, ratio } from './measurement.ts';

declare const bench: Bench;

const PAGES = 300;
const CHAPTERS = 60;
const PARAGRAPHS = 12;
const LINE = 'Three ferries leave the old harbour every hour, and the last one waits for nobody.';

function makePdf(pages: number): string {
  const text = Array.from({ length: 40 }, (_, line) => `1 0 0 1 50 ${780 - line * 18} Tm (${line}: ${LINE}) Tj`);
  const content = `BT /F 11 Tf ${text.join('\n')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Count ${pages}/Kids[${Array.from({ length: pages }, (_, page) => `${page + 4} 0 R`).join(' ')}]>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ...Array.from(
      { length: pages },
      (_, page) =>
        `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Resources<</Font<</F 3 0 R>>>>/Contents ${pages + 4 + page} 0 R>>`,
    ),
    ...Array.from({ length: pages }, () => `<</Length ${content.length}>>stream\n${content}\nendstream`),
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  return `${file}xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
}

/** The guide of the scripted agent, which has a picture, with many chapters: each shows the picture again. */
async function makeWord(): Promise<Buffer> {
  const file = await JSZip.loadAsync(await readFile('service/agent/samples/media/guide.docx'));
  const text = (await file.file('word/document.xml')?.async('string')) ?? '';
  const picture = /<w:p\b(?:(?!<\/w:p>).)*<w:drawing>.*?<\/w:p>/s.exec(text)?.[0];
  if (!picture) throw new Error('The guide has no picture');
  const paragraph = `<w:p><w:r><w:t>${LINE.repeat(5)}</w:t></w:r></w:p>`;
  const chapter = `<w:p><w:pPr><w:pStyle w:val="Heading1"/></w:pPr><w:r><w:t>A chapter</w:t></w:r></w:p>${picture}${paragraph.repeat(PARAGRAPHS)}`;
  file.file('word/document.xml', text.replace('<w:body>', `<w:body>${chapter.repeat(CHAPTERS)}`));
  return file.generateAsync({ type: 'nodebuffer' });
}

const withDocument = <T>(name: string, body: string | Buffer, work: (page: Page) => Promise<T>) =>
  withBuiltPage('documents', async (page) => {
    await page.route(`**/${name}`, (route) => route.fulfill({ body }));
    await page.route('**/pdf/**', (route) =>
      route.fulfill({
        path: `node_modules/pdfjs-dist/${new URL(route.request().url()).pathname.slice('/pdf/'.length)}`,
      }),
    );
    return work(page);
  });

export const measurements: readonly Measurement[] = [
  {
    name: `The first of ${PAGES} PDF pages on screen, against a file of one page`,
    goal: 1.3,
    unit: 'times',
    run: () =>
      withDocument('many.pdf', makePdf(PAGES), async (page) => {
        await page.route('**/one.pdf', (route) => route.fulfill({ body: makePdf(1) }));
        const open = async (name: string) => {
          await page.reload();
          await page.waitForFunction(() => 'bench' in window);
          return page.evaluate((address) => bench.timePdf(address), `/${name}`);
        };
        await open('one.pdf');
        return ratio(
          () => open('many.pdf'),
          () => open('one.pdf'),
          15,
        );
      }),
  },
  {
    name: `A Word file of ${CHAPTERS} chapters with pictures on screen, against the bare library`,
    goal: 1.2,
    unit: 'times',
    run: async () =>
      withDocument('guide.docx', await makeWord(), async (page) => {
        const open = (isBare: boolean) => () =>
          page.evaluate(([address, bare]) => bench.timeWord(address, bare), ['/guide.docx', isBare] as const);
        await open(true)();
        await open(false)();
        return ratio(open(false), open(true), 5);
      }),
  },
];
