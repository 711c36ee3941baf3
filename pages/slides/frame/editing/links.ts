import { isSafeLink } from '../../safe-link.ts';
import { giveNewIds } from './element-ids.ts';
import { replaceTag } from './change-structure.ts';
import { insertInCentre } from './images.ts';
import { setStyle } from './set-style.ts';

interface LinkValue {
  readonly text: string;
  readonly url: string;
}

/** What is selected inside an element, if anything is. */
function selectionIn(element: Element): Range | undefined {
  const selection = element.ownerDocument.getSelection();
  if (!selection?.toString().trim()) return undefined;
  const range = selection.getRangeAt(0);
  return element.contains(range.commonAncestorContainer) ? range : undefined;
}

function makeLink(document: Document, url: string): HTMLAnchorElement {
  const link = document.createElement('a');
  link.setAttribute('href', url);
  giveNewIds(link);
  return link;
}

/** Makes a link of the selected words, or of the whole content. A link that is there gets the new address. */
export function addLink(element: Element, { text, url }: LinkValue): boolean {
  if (!isSafeLink(url) || !element.textContent?.trim()) return false;
  const selected = selectionIn(element);
  const present = element.closest('a') ?? (selected ? null : linkIn(element));
  if (present) {
    present.setAttribute('href', url);
    return true;
  }
  const { ownerDocument: document } = element;
  const range = selected ?? document.createRange();
  if (range.collapsed) range.selectNodeContents(element);
  const shown = range.toString().trim();
  const link = makeLink(document, url);
  setStyle(link, { color: 'inherit', 'text-decoration': 'underline', display: 'inline' });
  link.append(range.extractContents());
  if (text && text !== shown) link.textContent = text;
  range.insertNode(link);
  document.getSelection()?.collapse(range.endContainer, range.endOffset);
  return true;
}

/** A link that stands by itself, in the middle of the slide. */
export function insertNewLink(document: Document, { text, url }: LinkValue): Element | false {
  if (!isSafeLink(url)) return false;
  const link = makeLink(document, url);
  link.textContent = text;
  const look = { color: '#1677ff', 'text-decoration': 'underline', display: 'inline-block', 'font-size': '14px' };
  setStyle(link, look);
  insertInCentre(link, document);
  return link;
}

/** The link at the caret, or the first one. */
function linkIn(element: Element): Element | null {
  const caret = element.ownerDocument.getSelection()?.anchorNode;
  const atCaret = caret && element.contains(caret) ? caret.parentElement?.closest('a') : null;
  return atCaret && element.contains(atCaret) ? atCaret : element.querySelector('a');
}

/** Leaves the words as they are. A link that is edited by itself also keeps its place and its look. */
export function removeLink(element: Element): boolean {
  if (element.localName === 'a') {
    const text = replaceTag(element, 'span', ['href', 'target', 'rel']);
    return setStyle(text, { color: 'inherit', 'text-decoration': 'none' });
  }
  const link = linkIn(element);
  link?.replaceWith(...link.childNodes);
  element.normalize();
  return link !== null;
}
