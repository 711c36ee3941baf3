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
    const isHere = (target: EventTarget | null) => places().some((place) => place?.contains(target as Node));

    let hadMenu = false;
    let pressed: EventTarget | null = null;
    const press = ({ target }: Event) => {
      hadMenu = hasOpenMenu();
      pressed = isHere(target) ? target : null;
    };
    // What goes under the finger, as "Stop" when the agent ends by itself, gets no click.
    const lift = () => {
      if (pressed && !(pressed as Node).isConnected) comeHome();
    };
    let goOn: (() => void) | undefined;
    /** Once: by the second time the user may have gone elsewhere by keyboard. */
    const settle = () => {
      goOn?.();
      goOn = undefined;
    };
    const release = ({ type, detail, target }: MouseEvent) => {
      const isMouse = detail > 0 || type === 'drop';
      const isOurs = (isMouse && hadMenu) || isHere(target);
      goOn = isOurs ? () => (isMouse || !(target as Node).isConnected) && comeHome() : undefined;
      // For events that don't come back up. Alone this would be too late: after a click the browser holds timers back until
      // it has drawn, but not the keys.
      setTimeout(settle);
    };

    const listening = new AbortController();
    const { signal } = listening;
    const early = { capture: true, signal };
    addEventListener('pointerdown', press, early);
    addEventListener('pointerup', lift, early);
    for (const type of ['click', 'drop'] as const) {
      addEventListener(type, release, early);
      // The choice is made by then: it may have opened a dialog, or another menu.
      addEventListener(type, settle, { signal });
    }
    return () => listening.abort();
  }, [box]);
}
