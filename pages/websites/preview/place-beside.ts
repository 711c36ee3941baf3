interface Size {
  readonly width: number;
  readonly height: number;
}

const MARGIN = 10;
const BELOW_TOP = 100;
/** The element has a label there. */
const ABOVE_TOP = 28;

/** Where a box stands that belongs to an element: below its top, or above it where there is no room. */
export function placeBeside(element: { readonly left: number; readonly top: number }, box: Size, area: Size) {
  const left = Math.min(element.left + MARGIN, area.width - box.width - MARGIN);
  const below = element.top + BELOW_TOP;
  const beside = below + box.height > area.height ? element.top - box.height - ABOVE_TOP : below;
  // The area may have become lower since the element was picked.
  const top = Math.min(beside, area.height - box.height - MARGIN);
  return { left: Math.max(left, MARGIN), top: Math.max(top, MARGIN) };
}
