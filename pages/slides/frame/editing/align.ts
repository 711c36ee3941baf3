import { resetStyle, setStyle } from './set-style.ts';

type Look = (side: string) => Readonly<Record<string, string>>;

const ENDS: Readonly<Record<string, string>> = { left: 'start', center: 'center', right: 'end' };

/**
 * Aligns the words of an element. A box that is only as wide as its words has no room for that: then it is the box that
 * moves, or the line in which it stands.
 */
export function setAlign(element: Element, side: string): boolean {
  const isDone = alignWithin(element, side);
  const isShown = getComputedStyle(element).textAlign === side;
  return (isDone && isShown) || setStyle(element, { 'text-align': side });
}

function alignWithin(element: Element, side: string): boolean {
  const look = looksOf(element).find((each) => isMoved(element, each));
  if (look) return setStyle(element, look(side));
  const { parentElement: around } = element;
  return around !== null && isInLine(element) && alignWithin(around, side);
}

/** Whether any of its lines gets elsewhere on one side than on the other. */
function isMoved(element: Element, look: Look): boolean {
  const own = element.getAttribute('style');
  const words = element.ownerDocument.createRange();
  words.selectNodeContents(element);
  const placeOn = (side: string) => {
    setStyle(element, look(side), own ?? '');
    return [...words.getClientRects()].reduce((sum, { left }) => sum + left, 0);
  };
  const way = placeOn('right') - placeOn('left');
  resetStyle(element, own);
  return way > 1;
}

const isRow = ({ display, flexDirection }: CSSStyleDeclaration) =>
  display.endsWith('flex') && flexDirection.startsWith('row');
const isColumn = ({ display, flexDirection }: CSSStyleDeclaration) =>
  display.endsWith('flex') && flexDirection.startsWith('column');

const isInLine = (element: Element): boolean => {
  const { display, position } = getComputedStyle(element);
  if (position === 'absolute' || position === 'fixed') return false;
  return display.startsWith('inline') || isRow(getComputedStyle(element.parentElement as Element));
};

/** What can align the words, the plainest first. */
function looksOf(element: Element): readonly Look[] {
  const own = getComputedStyle(element);
  const around = getComputedStyle(element.parentElement ?? element);
  const text: Look = (side) => ({ 'text-align': side });
  const looks = [text];
  if (isRow(own)) looks.push((side) => ({ ...text(side), 'justify-content': side }));
  if (isColumn(own)) looks.push((side) => ({ ...text(side), 'align-items': ENDS[side] ?? side }));
  if (own.display.endsWith('grid')) looks.push((side) => ({ ...text(side), 'justify-items': side }));
  if (isColumn(around)) looks.push((side) => ({ ...text(side), 'align-self': ENDS[side] ?? side }));
  if (around.display.endsWith('grid')) looks.push((side) => ({ ...text(side), 'justify-self': side }));
  // Beside others in a row, such as its icon, a text gets the room that is left.
  if (isRow(around) && hasNeighbours(element) && !isCentred(around) && !hasGround(own)) {
    looks.push((side) => ({ ...text(side), 'flex-grow': '1' }));
  }
  const isInline = own.display.startsWith('inline');
  if (!/flex|grid/.test(around.display) && (!isInline || isAloneInLine(element))) {
    const block = isInline && { display: own.display.replace(/^inline-?/, '') || 'block', width: 'fit-content' };
    looks.push((side) => ({
      ...block,
      'margin-left': side === 'left' ? '0px' : 'auto',
      'margin-right': side === 'right' ? '0px' : 'auto',
    }));
  }
  return looks;
}

const hasNeighbours = ({ parentElement }: Element) => (parentElement?.childElementCount ?? 0) > 1;

const isCentred = ({ justifyContent }: CSSStyleDeclaration) => /center|end|right/.test(justifyContent);

/** Then everybody would see how it grows. */
const hasGround = ({ backgroundColor, backgroundImage, borderWidth }: CSSStyleDeclaration) =>
  !/^rgba\(.*, 0\)$/.test(backgroundColor) || backgroundImage !== 'none' || borderWidth !== '0px';

/** Its line is no text of its own, but stands between paragraphs: they stay as they are. */
function isAloneInLine(element: Element): boolean {
  const isBlock = (other: Element | null) => other !== null && !getComputedStyle(other).display.startsWith('inline');
  const hasText = [...(element.parentElement?.childNodes ?? [])].some(
    (node) => node.nodeType === Node.TEXT_NODE && node.textContent?.trim(),
  );
  const { previousElementSibling: before, nextElementSibling: after } = element;
  return !hasText && (isBlock(before) || isBlock(after)) && (!before || isBlock(before)) && (!after || isBlock(after));
}
