import { type CellObject, utils, write } from '@e965/xlsx';
import JSZip from 'jszip';

const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const WORD = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main';
const WORD_TYPE = 'application/vnd.openxmlformats-officedocument.wordprocessingml';

/** By id: the kind of the other part, and where it is. */
type Relations = Readonly<Record<string, readonly [kind: string, target: string]>>;

const relationsOf = (relations: Relations) => {
  const tags = Object.entries(relations).map(([id, [kind, target]]) => {
    const mode = target.includes(':') ? ' TargetMode="External"' : '';
    return `<Relationship Id="${id}" Type="${OFFICE}/${kind}" Target="${target}"${mode}/>`;
  });
  return `<Relationships xmlns="${PACKAGE}/relationships">${tags.join('')}</Relationships>`;
};

interface WordParts {
  readonly body: string;
  readonly header?: string;
  readonly relations?: Relations;
  readonly parts?: Readonly<Record<string, string>>;
}

const NAMES = `xmlns:w="${WORD}" xmlns:r="${OFFICE}"`;

export function wordOf({ body, header = '', relations = {}, parts = {} }: WordParts): Promise<Uint8Array> {
  const section = '<w:sectPr><w:headerReference w:type="default" r:id="header"/></w:sectPr>';
  const file = new JSZip()
    .file(
      '[Content_Types].xml',
      `<Types xmlns="${PACKAGE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>` +
        `<Default Extension="html" ContentType="text/html"/><Override PartName="/word/document.xml" ContentType="${WORD_TYPE}.document.main+xml"/>` +
        `<Override PartName="/word/header.xml" ContentType="${WORD_TYPE}.header+xml"/></Types>`,
    )
    .file('_rels/.rels', relationsOf({ document: ['officeDocument', 'word/document.xml'] }))
    .file('word/_rels/document.xml.rels', relationsOf({ ...relations, header: ['header', 'header.xml'] }))
    .file('word/header.xml', `<w:hdr ${NAMES}>${header}</w:hdr>`)
    .file('word/document.xml', `<w:document ${NAMES}><w:body>${body}${section}</w:body></w:document>`);
  for (const [name, content] of Object.entries(parts)) file.file(`word/${name}`, content);
  return file.generateAsync({ type: 'uint8array' });
}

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
export function bookOf(sheets: Readonly<Record<string, string | CellObject>>): Uint8Array {
  const book = utils.book_new();
  for (const [name, cell] of Object.entries(sheets)) utils.book_append_sheet(book, utils.aoa_to_sheet([[cell]]), name);
  return write(book, { type: 'buffer', bookType: 'xlsx' }) as Uint8Array;
}

/** The same with a chart on its last sheet. */
export async function chartBookOf(sheets: Readonly<Record<string, string>>): Promise<Uint8Array> {
  const file = await JSZip.loadAsync(bookOf(sheets));
  const last = `sheet${Object.keys(sheets).length}.xml`;
  file.file(`xl/worksheets/_rels/${last}.rels`, relationsOf({ a: ['drawing', '../drawings/drawing1.xml'] }));
  file.file(
    'xl/drawings/drawing1.xml',
    '<x:wsDr><x:twoCellAnchor><x:graphicFrame macro=""/></x:twoCellAnchor></x:wsDr>',
  );
  return file.generateAsync({ type: 'uint8array' });
}
