import { utils, write } from '@e965/xlsx';
import JSZip from 'jszip';

/** Tells the outermost page that it got there. */
const ATTACK = "top.broken='yes'";
const MARKUP = `<img src="x" onerror="${ATTACK}"><script>${ATTACK}</script>`;
const WORD = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main';
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';

const relations = (...entries: readonly string[]) =>
  `<Relationships xmlns="${PACKAGE}/relationships">${entries.join('')}</Relationships>`;

/** A Word file with a web page inside it, and a link that is a script. */
const wordFile = () =>
  new JSZip()
    .file(
      '[Content_Types].xml',
      `<Types xmlns="${PACKAGE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>` +
        '<Default Extension="html" ContentType="text/html"/><Override PartName="/word/document.xml" ' +
        'ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>',
    )
    .file('_rels/.rels', relations(`<Relationship Id="a" Type="${OFFICE}/officeDocument" Target="word/document.xml"/>`))
    .file(
      'word/_rels/document.xml.rels',
      relations(
        `<Relationship Id="page" Type="${OFFICE}/aFChunk" Target="page.html"/>`,
        `<Relationship Id="link" Type="${OFFICE}/hyperlink" Target="javascript:${ATTACK}" TargetMode="External"/>`,
      ),
    )
    .file('word/page.html', MARKUP)
    .file(
      'word/document.xml',
      `<w:document xmlns:w="${WORD}" xmlns:r="${OFFICE}"><w:body><w:altChunk r:id="page"/>` +
        '<w:p><w:hyperlink r:id="link"><w:r><w:t>Open me</w:t></w:r></w:hyperlink></w:p></w:body></w:document>',
    )
    .generateAsync({ type: 'uint8array' });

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
