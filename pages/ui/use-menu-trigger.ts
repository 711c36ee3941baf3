import { useLayoutEffect, useState, type RefObject } from 'react';

const CONTROL = 'button, a[href], input, textarea, [tabindex]:not([tabindex="-1"])';

/**
 * The box around a menu's trigger becomes a button when nothing in it takes the focus. `focusTrigger` gives the focus
 * back to whichever is the button.
 */
export function useMenuTrigger(box: RefObject<HTMLElement | null>, isOpen: boolean, isDisabled?: boolean) {
  const [isBoxTheButton, setIsBoxTheButton] = useState(false);

  useLayoutEffect(() => {
    const control = box.current?.querySelector(CONTROL);
    setIsBoxTheButton(!control);
    control?.setAttribute('aria-haspopup', 'menu');
    control?.setAttribute('aria-expanded', String(isOpen));
  });

  const focusTrigger = () => {
    const button = isBoxTheButton ? box.current : box.current?.querySelector<HTMLElement>(CONTROL);
    button?.focus({ preventScroll: true });
  };

  const buttonProps = isBoxTheButton
    ? ({
        role: 'button',
        tabIndex: isDisabled ? -1 : 0,
        'aria-haspopup': 'menu',
        'aria-expanded': isOpen,
        'aria-disabled': isDisabled,
      } as const)
    : {};
  return { isBoxTheButton, buttonProps, focusTrigger };
}
