/** The parts of a workbook, by their paths. */
export type BookParts = Readonly<Record<string, { readonly content?: ArrayLike<number> } | undefined>>;

interface Relation {
  readonly id: string;
  /** The last word of its type, such as "chart". */
  readonly kind: string;
  readonly target: string;
}

/** Pictures, charts, and boxes with text. Some libraries write a drawing for each sheet, with nothing in it. */
const DRAWN = /<(?:\w+:)?(?:pic|graphicFrame|sp|grpSp)[\s>]/;

/** For each sheet of a workbook, in its order, whether something lies on its cells: the reader knows no more than these. */
export function findDrawings(parts: BookParts): boolean[] {
  const read = (path: string) => new TextDecoder().decode(Uint8Array.from(parts[path]?.content ?? []));
  const relationsOf = (path: string): Relation[] => {
    const [, folder = '', name = ''] = /^(.*\/)?([^/]*)$/.exec(path) ?? [];
    return [...read(`${folder}_rels/${name}.rels`).matchAll(/<(?:\w+:)?Relationship\s[^>]*>/g)].map(([tag]) => ({
      id: attributeOf(tag, 'Id'),
      kind: attributeOf(tag, 'Type').split('/').at(-1) ?? '',
      target: new URL(attributeOf(tag, 'Target'), `part:/${folder}`).pathname.slice(1),
    }));
  };
  const sheets = relationsOf('xl/workbook.xml');
  return [...read('xl/workbook.xml').matchAll(/<(?:\w+:)?sheet\s[^>]*>/g)].map(([tag]) => {
    const sheet = sheets.find(({ id }) => id === attributeOf(tag, String.raw`\w+:id`));
    const drawings = sheet ? relationsOf(sheet.target).filter(({ kind }) => kind === 'drawing') : [];
    return drawings.some(({ target }) => DRAWN.test(read(target)));
  });
}

const attributeOf = (tag: string, name: string): string =>
  new RegExp(String.raw`\s${name}\s*=\s*["']([^"']*)["']`).exec(tag)?.[1] ?? '';
