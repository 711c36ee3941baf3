import { utils, write } from '@e965/xlsx';
import { wordOf } from './small-files.ts';

/** Tells the outermost page that it got there. */
const ATTACK = "top.broken='yes'";
const MARKUP = `<img src="x" onerror="${ATTACK}"><script>${ATTACK}</script>`;

/** A Word file with a web page inside it, and a link that is a script. */
const wordFile = () =>
  wordOf({
    body: '<w:altChunk r:id="page"/><w:p><w:hyperlink r:id="link"><w:r><w:t>Open me</w:t></w:r></w:hyperlink></w:p>',
    relations: { page: ['aFChunk', 'page.html'], link: ['hyperlink', `javascript:${ATTACK}`] },
    parts: { 'page.html': MARKUP },
  });

/** A PDF file that wants to run a script when it opens, with a link that is one. */
function pdfFile(): string {
  const objects = [
    `<</Type/Catalog/Pages 2 0 R/OpenAction<</S/JavaScript/JS(${ATTACK})>>>>`,
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 300]/Annots[<</Type/Annot/Subtype/Link/Rect[0 0 300 300]/A<</S/URI/URI(javascript:${ATTACK})>>>>]>>`,
  ];
  return `%PDF-1.4\n${objects.map((object, index) => `${index + 1} 0 obj${object}endobj\n`).join('')}trailer<</Root 1 0 R>>`;
}

function sheetFile(): Uint8Array {
  const book = utils.book_new();
  const sheet = utils.aoa_to_sheet([['Open me', MARKUP]]);
  sheet['A1'].l = { Target: `javascript:${ATTACK}` };
  utils.book_append_sheet(book, sheet, '<b>Sheet');
  return write(book, { type: 'buffer', bookType: 'xlsx' }) as Uint8Array;
}

/** One file of each kind that tries to get at the page that shows it. */
export const hostileFiles = async (): Promise<Readonly<Record<string, string | Uint8Array>>> => ({
  'trap.docx': await wordFile(),
  'trap.pdf': pdfFile(),
  'trap.xlsx': sheetFile(),
  'trap.md': `Open me ${MARKUP}\n\n[link](javascript:${ATTACK})`,
  'trap.svg': `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" onload="${ATTACK}"><script>${ATTACK}</script></svg>`,
  'trap.html': `<!doctype html><p>Open me</p>${MARKUP}`,
});
