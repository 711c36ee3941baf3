/** Where Tab stops in a menu with content of its own: the list as a whole is one. */
const STOPS = ':is(button, input):enabled:not([role="menu"] *), [role="menu"]:not(:empty)';

const findFirstItem = (overlay: Element) =>
  overlay.querySelector<HTMLElement>('[role="menuitem"]:not([aria-disabled])');

export function focusMenu(overlay: Element): void {
  // Content can have taken it already, for the field that is to be filled in.
  if (overlay.contains(document.activeElement)) return;
  const item = findFirstItem(overlay);
  // A menu may hold nothing but content of its own.
  (item ?? overlay.querySelector<HTMLElement>('button, input, [tabindex="0"]'))?.focus();
}

/**
 * Other items may have taken the place of this one. The item that leads to another page of the menu has the key of the
 * one that leads back.
 */
export function focusItem(overlay: Element, key: string): void {
  const item = overlay.querySelector<HTMLElement>(`[data-menu-id$="-${CSS.escape(key)}"]`);
  if (item) item.focus();
  else focusMenu(overlay);
}

/** Goes round between the list and what stands beside it; false where there is nothing to go on to. */
export function focusNextStop(overlay: Element, from: Element, isBackwards: boolean): boolean {
  const stops = [...overlay.querySelectorAll<HTMLElement>(STOPS)];
  const at = stops.findIndex((stop) => stop.contains(from));
  if (at < 0 || stops.length < 2) return false;
  const next = stops.at((at + (isBackwards ? -1 : 1)) % stops.length);
  (next?.role === 'menu' ? findFirstItem(overlay) : next)?.focus();
  return true;
}

/** The item that the list has marked, beside the one with the focus. */
export const findMarkedItem = (from: Element) =>
  from
    .closest('[role="menuitem"]')
    ?.closest('[role="menu"]')
    ?.querySelector<HTMLElement>('.ant-dropdown-menu-item-active');

/** Right chooses the item itself, left leads back from any item of the list. */
export function findPageTurner(from: Element, key: string): HTMLElement | null | undefined {
  if (key === 'ArrowRight') return from.querySelector<HTMLElement>('[data-turns-page="on"]');
  if (key === 'ArrowLeft') return from.closest('[role="menu"]')?.querySelector<HTMLElement>('[data-turns-page="back"]');
  return undefined;
}
