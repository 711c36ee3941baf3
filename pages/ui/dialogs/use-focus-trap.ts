import {
  useEffect,
  useEffectEvent,
  useRef,
  type FocusEvent,
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
} from 'react';
import { rememberPlace } from './place-in-page.ts';

/** Where the focus was before a dialog took it. */
interface Origin {
  readonly element: HTMLElement;
  /** What gets the focus when the element is gone. */
  readonly findNext: () => HTMLElement | undefined;
}

/** The frames that hold the focus, the topmost last. */
const traps: { readonly frame: HTMLElement; readonly origin: RefObject<Origin | null> }[] = [];

const isOnTop = (frame: HTMLElement) => traps.at(-1)?.frame === frame;

/** A question that was asked from a dialog may outlive it: it then leads back to where the dialog was opened. */
function handOn(origin: Origin | null, closed: HTMLElement): void {
  for (const trap of traps) {
    if (closed.contains(trap.origin.current?.element ?? null)) trap.origin.current = origin;
  }
}

const FOCUSABLE = ['a[href]', 'button', 'input', 'select', 'textarea', 'iframe', '[tabindex]', '[contenteditable=true]']
  .map((selector) => `${selector}:not([disabled], [tabindex="-1"])`)
  .join();

/**
 * Makes an element the frame of a dialog. While open it takes the focus, keeps it, and gives it back to where it was;
 * of several, only the top one does. Menus and option lists that the dialog opens elsewhere in the document belong to
 * it: their events arrive here too.
 */
export function useFocusTrap(frame: RefObject<HTMLElement | null>, isOpen: boolean, onEscape?: () => void) {
  const ownFocusEvent = useRef<Event>(null);
  const origin = useRef<Origin>(null);
  const autoFocused = useRef<HTMLElement>(null);
  const escape = useEffectEvent(() => onEscape?.());

  // Not a layout effect: React puts the focus back to where it was before it changed the document.
  useEffect(() => {
    const element = frame.current;
    if (!isOpen || !element) return;
    const trap = { frame: element, origin };
    traps.push(trap);
    // A field with `autoFocus` has it already, unless another dialog is open below or this one still closes.
    if (element.contains(document.activeElement)) autoFocused.current = document.activeElement as HTMLElement;
    else (autoFocused.current?.isConnected ? autoFocused.current : element).focus({ preventScroll: true });
    return () => {
      traps.splice(traps.indexOf(trap), 1);
      const before = origin.current;
      origin.current = null;
      handOn(before, element);
      const isFocusFree = document.activeElement === document.body || element.contains(document.activeElement);
      if (!isFocusFree || !before) return;
      // What the dialog was opened with may be gone, as the row that it has deleted.
      const target = before.element.isConnected ? before.element : (before.findNext() ?? traps.at(-1)?.frame);
      target?.focus({ preventScroll: true });
    };
  }, [frame, isOpen]);

  useEffect(() => {
    if (!isOpen) return;
    const bringBack = (event: Event) => {
      const element = frame.current;
      if (!element || !isOnTop(element) || ownFocusEvent.current === event) return;
      element.focus({ preventScroll: true });
    };
    // A button that is disabled while it has the focus leaves it to the page.
    const takeLostKey = ({ target, key, isComposing }: globalThis.KeyboardEvent) => {
      const element = frame.current;
      if (!element || !isOnTop(element) || target !== document.body || isComposing) return;
      element.focus({ preventScroll: true });
      if (key === 'Escape') escape();
    };
    document.addEventListener('focusin', bringBack);
    document.addEventListener('keydown', takeLostKey);
    return () => {
      document.removeEventListener('focusin', bringBack);
      document.removeEventListener('keydown', takeLostKey);
    };
  }, [frame, isOpen]);

  return {
    role: 'dialog',
    'aria-modal': true,
    tabIndex: -1,
    // Clicks in a dialog that is drawn inside a clickable row are not meant for the row.
    onClick: (event: MouseEvent) => event.stopPropagation(),
    onFocus: (event: FocusEvent) => {
      ownFocusEvent.current = event.nativeEvent;
      // Until this dialog is on top, the one below takes the focus back.
      if (!traps.some((trap) => trap.frame === frame.current)) autoFocused.current = event.target as HTMLElement;
      const { relatedTarget: element } = event;
      if (element instanceof HTMLElement) origin.current ??= { element, findNext: rememberPlace(element) };
    },
    onKeyDown: (event: KeyboardEvent) => {
      const element = frame.current;
      if (!element || !isOnTop(element) || event.nativeEvent.isComposing) return;
      if (event.key === 'Escape' && !event.defaultPrevented) onEscape?.();
      if (event.key === 'Tab') stayInside(element, event);
    },
  };
}

function stayInside(frame: HTMLElement, event: KeyboardEvent) {
  const stops = [...frame.querySelectorAll<HTMLElement>(FOCUSABLE)].filter((stop) => stop.checkVisibility());
  const [first, last] = [stops[0], stops.at(-1)];
  const current = document.activeElement;
  const leaves = event.shiftKey ? current === first || current === frame : current === last;
  if (stops.length > 0 && !leaves) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
