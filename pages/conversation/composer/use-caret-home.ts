import { type RefObject, useEffect } from 'react';
import { WRITING_PLACES } from '#pages/ui/writing-places.ts';

const OPEN_MENU = '[aria-haspopup][aria-expanded="true"]';
/** What is typed there is meant for it. */
const OTHER_WRITING = `${WRITING_PLACES}, [role="dialog"], [role="dialog"] *`;

/** Marks what lies around the composer and belongs to it. */
export const AROUND_COMPOSER = { 'data-around-composer': true };
const AROUND = '[data-around-composer]';

/**
 * After a choice with the mouse, in the box or in a menu of it, the user goes on writing where the caret was. By keyboard
 * they stay where they are, unless that is gone, as the button that has removed a file.
 */
export function useCaretHome(box: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const places = () => [box.current, ...document.querySelectorAll(AROUND)];
    const hasOpenMenu = () => places().some((place) => place?.querySelector(OPEN_MENU));
    const comeHome = () => {
      const editor = box.current?.querySelector<HTMLElement>('[role="textbox"]');
      const { anchorNode, isCollapsed } = getSelection() ?? {};
      const isReading = isCollapsed === false && !editor?.contains(anchorNode ?? null);
      if (isReading || hasOpenMenu() || document.activeElement?.matches(OTHER_WRITING)) return;
      editor?.focus({ preventScroll: true });
    };

    let hadMenu = false;
    const press = () => {
      hadMenu = hasOpenMenu();
    };
    const release = ({ type, detail, target }: MouseEvent) => {
      const isMouse = detail > 0 || type === 'drop';
      const isHere = (isMouse && hadMenu) || places().some((place) => place?.contains(target as Node));
      if (!isHere) return;
      // After the click the choice is made: what was chosen may have opened a dialog, or another menu. The next frame would
      // be too late for who types at once on a busy machine.
      setTimeout(() => {
        if (isMouse || !(target as Node).isConnected) comeHome();
      });
    };
    const listening = new AbortController();
    const early = { capture: true, signal: listening.signal };
    addEventListener('pointerdown', press, early);
    addEventListener('click', release, early);
    addEventListener('drop', release, early);
    return () => listening.abort();
  }, [box]);
}
