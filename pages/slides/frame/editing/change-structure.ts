import { ELEMENT_ID } from '../source-slide.ts';
import { savedAttributes } from '../write-markup.ts';
import { findById, giveNewIds } from './element-ids.ts';

/**
 * Carries out an edit inside an element, unless the file could not say its result: HTML has no way to write a heading
 * inside a paragraph, or a link inside a link.
 */
export function changeStructure(around: Element, edit: () => unknown): boolean {
  const wasWritable = isWritable(around);
  return edit() !== false && (!wasWritable || isWritable(around));
}

/** Whether an element, written into a file, is read again as it stands. */
function isWritable(element: Element): boolean {
  const { body } = element.ownerDocument;
  const read = new DOMParser().parseFromString(body.outerHTML, 'text/html');
  return findById(read, element.getAttribute(ELEMENT_ID))?.outerHTML === element.outerHTML;
}

/** Puts an element of another kind into the place of one. It has its content, and counts as the same element. */
export function replaceTag(element: Element, tag: string, leftOut: readonly string[] = []): Element {
  const successor = element.ownerDocument.createElement(tag);
  for (const { name, value } of savedAttributes(element)) {
    if (!leftOut.includes(name)) successor.setAttribute(name, value);
  }
  successor.setAttribute(ELEMENT_ID, element.getAttribute(ELEMENT_ID) ?? '');
  element.replaceWith(successor);
  successor.append(...element.childNodes);
  return successor;
}

export function copyElement(element: Element): Element {
  const copy = element.cloneNode(true) as Element;
  copy.removeAttribute('contenteditable');
  giveNewIds(copy);
  element.after(copy);
  return copy;
}
