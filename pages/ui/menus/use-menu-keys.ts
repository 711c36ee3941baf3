import { useEffect, useEffectEvent, useRef, type KeyboardEvent, type MouseEvent } from 'react';
import type { DropdownLayoutProps } from './Dropdown.tsx';
import { findItem } from './dropdown-menu-item.ts';
import { findMarkedItem, findPageTurner, focusItem, focusMenu, focusNextStop } from './menu-focus.ts';
import { useMenuTrigger } from './use-menu-trigger.ts';

/** Milliseconds. */
const PLACED_AFTER = 50;
const MOVING_KEYS = ['ArrowDown', 'ArrowUp', 'Home', 'End'];

/** Lets the keyboard open a menu, move and choose in it, and get back to the trigger. */
export function useMenuKeys({ menu, isOpen, requestOpen, choose, disabled }: DropdownLayoutProps) {
  const trigger = useRef<HTMLDivElement>(null);
  const overlay = useRef<HTMLDivElement>(null);
  const focusTrigger = useMenuTrigger(trigger, isOpen, disabled);

  const enterMenu = () => overlay.current && focusMenu(overlay.current);
  const isOpenedByKey = useRef(false);
  const enter = useEffectEvent(enterMenu);
  useEffect(() => {
    if (!isOpen || !isOpenedByKey.current) return undefined;
    // The overlay is drawn and placed first. If something has been chosen by then, the focus is elsewhere.
    const timer = setTimeout(() => enter(), PLACED_AFTER);
    return () => clearTimeout(timer);
  }, [isOpen]);
  const closeAndReturn = () => {
    focusTrigger();
    requestOpen(false);
  };

  const handleTriggerKey = (event: KeyboardEvent) => {
    if (disabled || !trigger.current?.contains(event.target as Node)) return;
    const isPress = event.key === 'Enter' || event.key === ' ';
    if (isOpen && event.key === 'Escape') closeAndReturn();
    else if (isOpen && (event.key === 'ArrowDown' || (event.key === 'Tab' && !event.shiftKey))) enterMenu();
    else if (!isOpen && (event.key === 'ArrowDown' || (isPress && event.target === trigger.current))) {
      isOpenedByKey.current = true;
      requestOpen(true);
    } else return;
    event.preventDefault();
    event.stopPropagation();
  };

  const isMoving = useRef(false);
  /** The list marks another item at once, and gives it the focus with the next frame: a key before that means it, too. */
  const findMarked = (from: Element) => (isMoving.current ? findMarkedItem(from) : null);
  const handleEarlyKey = (event: KeyboardEvent) => {
    if (MOVING_KEYS.includes(event.key)) isMoving.current = true;
    const marked = event.key === 'Enter' && findMarked(event.target as Element);
    if (!marked || marked.contains(event.target as Node)) return;
    event.preventDefault();
    event.stopPropagation();
    marked.focus();
    marked.click();
  };

  const handleMenuKey = (event: KeyboardEvent) => {
    const target = event.target as Element;
    const pageTurner = findPageTurner(findMarked(target) ?? target, event.key);
    if (pageTurner) {
      event.preventDefault();
      pageTurner.click();
      return;
    }
    const isTab = event.key === 'Tab';
    const hasGoneOn =
      isTab && menu.length > 0 && overlay.current && focusNextStop(overlay.current, target, event.shiftKey);
    if (!hasGoneOn && event.key !== 'Escape' && !(isTab && target.closest('[role="menu"]'))) return;
    event.preventDefault();
    event.stopPropagation();
    if (hasGoneOn) return;
    // In a sub-menu, Escape leads back to the menu.
    if (isTab || overlay.current?.contains(target)) closeAndReturn();
  };

  /** Chooses an item, and leaves the focus where the user goes on. */
  const pick = (key: string) => {
    const item = findItem(menu, key);
    const staysOpen = item?.autoClose === false;
    const hasFocus = overlay.current?.contains(document.activeElement);
    // Before the choice is made: a dialog that it opens gives the focus back, later, to whatever has it now.
    if (hasFocus && !staysOpen) focusTrigger();
    if (item) choose(item);
    if (!hasFocus || !staysOpen) return;
    setTimeout(() => {
      if (overlay.current && document.activeElement === document.body) focusItem(overlay.current, key);
    });
  };

  return {
    pick,
    triggerProps: {
      ref: trigger,
      onKeyDown: handleTriggerKey,
      // A click without a pointer comes from the keyboard.
      onClickCapture: (event: MouseEvent) => {
        isOpenedByKey.current = event.detail === 0;
      },
    },
    overlayProps: {
      ref: overlay,
      onKeyDownCapture: handleEarlyKey,
      onKeyDown: handleMenuKey,
      onFocus: () => {
        isMoving.current = false;
      },
    },
  };
}
