import type { WheelEvent } from 'react';

/** Lets a mouse wheel turn a row of tabs that don't all fit: it shows no scrollbar to drag. */
export function scrollSideways({ currentTarget, deltaX, deltaY, shiftKey, ctrlKey }: WheelEvent): void {
  // With Shift or two fingers the browser scrolls sideways by itself; with Ctrl it zooms.
  if (deltaX === 0 && !shiftKey && !ctrlKey) currentTarget.scrollLeft += deltaY;
}
