import { useLayoutEffect, type RefObject } from 'react';

const CONTROL = 'button, a[href], input, textarea, [tabindex]:not([tabindex="-1"])';

function buttonIn(box: HTMLElement): HTMLElement {
  return box.querySelector<HTMLElement>(CONTROL) ?? box;
}

/**
 * Makes the trigger of a menu a button that says so. When nothing in the box takes the focus, the box itself is the
 * button. The answer puts the focus on it.
 */
export function useMenuTrigger(box: RefObject<HTMLElement | null>, isOpen: boolean, isDisabled = false) {
  useLayoutEffect(() => {
    if (!box.current) return;
    const button = buttonIn(box.current);
    button.ariaHasPopup = 'menu';
    button.ariaExpanded = String(isOpen);
    if (button === box.current) {
      button.role = 'button';
      button.tabIndex = isDisabled ? -1 : 0;
      button.ariaDisabled = String(isDisabled);
    } else {
      for (const name of ['role', 'tabindex', 'aria-haspopup', 'aria-expanded', 'aria-disabled']) {
        box.current.removeAttribute(name);
      }
    }
  });
  return () => box.current && buttonIn(box.current).focus({ preventScroll: true });
}
