/** The element in another version of its slide: the one that has its words, or else its place. */
export function findAgain(element: Element, document: Document): Element | undefined {
  const { localName, ownerDocument, textContent } = element;
  const now = [...document.getElementsByTagName(localName)];
  const before = [...ownerDocument.getElementsByTagName(localName)];
  const place = before.indexOf(element);
  const distance = (other: Element) => Math.abs(now.indexOf(other) - place);
  const [nearest] = now
    .filter((other) => other.textContent === textContent)
    .toSorted((one, other) => distance(one) - distance(other));
  return nearest ?? (now.length === before.length ? now[place] : undefined);
}

/** Remembers what is selected in an element, or where its caret is, for another one that takes its place. */
export function keepSelection(element: Element): (successor: Element) => void {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = element.ownerDocument.getSelection() ?? {};
  if (!anchorNode || !focusNode || !element.contains(anchorNode) || !element.contains(focusNode)) return () => {};
  const lettersBefore = (node: Node, offset = 0) => {
    const range = element.ownerDocument.createRange();
    range.setStart(element, 0);
    range.setEnd(node, offset);
    return range.toString().length;
  };
  const [anchor, focus] = [lettersBefore(anchorNode, anchorOffset), lettersBefore(focusNode, focusOffset)];
  return (successor) => {
    const selection = successor.ownerDocument.getSelection();
    selection?.setBaseAndExtent(...placeAfter(successor, anchor), ...placeAfter(successor, focus));
  };
}

function placeAfter(element: Element, letters: number): [node: Node, offset: number] {
  const texts = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  let left = letters;
  while (texts.nextNode()) {
    const { length } = texts.currentNode as Text;
    if (left <= length) return [texts.currentNode, left];
    left -= length;
  }
  return [element, element.childNodes.length];
}
