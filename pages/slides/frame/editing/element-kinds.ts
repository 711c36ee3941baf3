import { t, type TextKey } from '#pages/base/translate.ts';

const HEADING = /^h([1-6])$/;
const HTML = 'http://www.w3.org/1999/xhtml';
/** What stands in these is not what the slide shows. */
const UNSHOWN = new Set(
  'script style template noscript textarea select optgroup option datalist iframe object canvas audio video meter progress'.split(
    ' ',
  ),
);
const showsText = ({ namespaceURI, localName }: Element) => namespaceURI === HTML && !UNSHOWN.has(localName);

const isText = (node: Node) => node.nodeType === Node.TEXT_NODE;
/** The browser leaves a line break where all words have been deleted. */
const isEmptied = ({ childElementCount, firstElementChild, textContent }: Element) =>
  childElementCount === 1 && firstElementChild?.localName === 'br' && !textContent?.trim();

/** Elements in which one can type: they have words of their own, and don't only stand around others that have. */
export const hasWords = (element: Element): boolean =>
  showsText(element) &&
  (isEmptied(element) || [...element.childNodes].some((node) => isText(node) && node.textContent?.trim()));

/** Elements that take the settings of a text. */
export const isTextElement = (element: Element): boolean =>
  hasWords(element) || (showsText(element) && element.firstChild?.nodeType === Node.TEXT_NODE);

/** A link itself, or a text with a link in it. */
export const isLinkElement = (element: Element): boolean =>
  element.localName === 'a' || (hasWords(element) && element.querySelector('a') !== null);

const NAMES: Readonly<Record<string, TextKey>> = {
  p: 'ppt_toolbar_paragraph',
  span: 'ppt_element_text',
  img: 'ppt_element_image',
  a: 'ppt_element_link',
  button: 'ppt_element_button',
  ul: 'ppt_element_list',
  ol: 'ppt_element_ordered_list',
  li: 'ppt_element_list_item',
  table: 'ppt_element_table',
  tr: 'ppt_element_table_row',
  td: 'ppt_element_table_cell',
  th: 'ppt_element_table_header',
};

/** What an element is called when the pointer is over it. */
export function getElementTag(element: Element): string {
  const { localName: tag } = element;
  const level = HEADING.exec(tag)?.[1];
  if (level) return t('ppt_element_heading', level);
  if (tag === 'div') {
    if (element.querySelector('img')) return t('ppt_element_image_container');
    return t(element.textContent?.trim() ? 'ppt_element_text_block' : 'ppt_element_container');
  }
  const name = NAMES[tag];
  return name ? t(name) : tag.charAt(0).toUpperCase() + tag.slice(1);
}
