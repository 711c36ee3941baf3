/** Marks the box of a chat in which the next message is written. */
export const COMPOSER = { 'data-composer': true };

/** What had the keys goes: who types on writes the next message. */
export function writeInComposer(): void {
  document.querySelector<HTMLElement>('[data-composer] [role="textbox"]')?.focus({ preventScroll: true });
}
