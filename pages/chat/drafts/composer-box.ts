/** Marks the box in which the next message is written, with the draft that it shows. */
export const composerBox = (draft: string) => ({ 'data-composer': draft });

/** The draft that is shown around this element. */
export const shownAround = (element: Element): string | undefined =>
  element.closest<HTMLElement>('[data-composer]')?.dataset.composer;

/** For when the element that has the keys goes: a user who types on writes the next message. */
export function writeInComposer(): void {
  document.querySelector<HTMLElement>('[data-composer] [role="textbox"]')?.focus({ preventScroll: true });
}
