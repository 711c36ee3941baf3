import { EDITING_MARKS } from './source-slide.ts';

const VOID = new Set('area base br col embed hr img input link meta param source track wbr'.split(' '));
const UNESCAPED = new Set('script style xmp iframe noembed noframes plaintext'.split(' '));

const ESCAPES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  '\u00A0': '&nbsp;',
  '\r': '&#13;',
};
const escapeAll = (text: string, characters: RegExp) =>
  text.replace(characters, (character) => ESCAPES[character] ?? character);

export const isVoid = (tag: string): boolean => VOID.has(tag);

/** What a file has of an element: the marks of the editor are none of it. */
export const savedAttributes = (element: Element): readonly Attr[] =>
  [...element.attributes].filter(({ name }) => !EDITING_MARKS.has(name));

export const writeAttribute = ({ name, value }: Attr): string => `${name}="${escapeAll(value, /[&"\u00A0\r]/g)}"`;

/** A text or a comment. */
export function writeLeaf(node: Node): string {
  const { data, parentNode } = node as CharacterData;
  if (node.nodeType === Node.COMMENT_NODE) return `<!--${data}-->`;
  return UNESCAPED.has((parentNode as Element).localName) ? data : escapeAll(data, /[&<>\u00A0\r]/g);
}

export const writeTag = (element: Element): string =>
  `<${[element.localName, ...savedAttributes(element).map(writeAttribute)].join(' ')}>`;
