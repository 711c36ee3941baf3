import { ELEMENT_ID } from '../source-slide.ts';

let count = 0;

/** Gives an element, and all in it, ids that no other has. */
export function giveNewIds(element: Element): void {
  for (const each of [element, ...element.querySelectorAll('*')]) {
    count += 1;
    each.setAttribute(ELEMENT_ID, `op-element-new-${count}`);
  }
}

export function findById(document: Document, id: string | null): Element | null {
  return id ? document.querySelector(`[${ELEMENT_ID}="${id}"]`) : null;
}
