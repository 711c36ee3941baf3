import { utils, write } from '@e965/xlsx';

/** A PDF file with one line of text on each page. */
export function pdfOf(...pages: readonly string[]): string {
  const contents = pages.map((text) => `BT /F 40 Tf 40 400 Td (${text}) Tj ET`);
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${pages.map((_, index) => `${4 + 2 * index} 0 R`).join(' ')}]/Count ${pages.length}>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ...contents.flatMap((content, index) => [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 500]/Resources<</Font<</F 3 0 R>>>>/Contents ${5 + 2 * index} 0 R>>`,
      `<</Length ${content.length}>>stream\n${content}\nendstream`,
    ]),
  ];
  return `%PDF-1.4\n${objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')}trailer<</Root 1 0 R>>`;
}

/** A workbook with one cell on each sheet. */
export function bookOf(sheets: Readonly<Record<string, string>>): Uint8Array {
  const book = utils.book_new();
  for (const [name, cell] of Object.entries(sheets)) utils.book_append_sheet(book, utils.aoa_to_sheet([[cell]]), name);
  return write(book, { type: 'buffer', bookType: 'xlsx' }) as Uint8Array;
}
