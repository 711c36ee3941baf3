import type { XEvent } from 'x11';
import { XDisplay } from '../windows/x-display.ts';
import type { Accelerator } from './accelerator.ts';

const MASKS: Record<string, number> = { shift: 1, ctrl: 4, alt: 8, meta: 64 };
/** A key counts with Caps Lock and Num Lock on, too. */
const LOCKS = [0, 2, 16, 18];
const PRESSED_MASK = 1 | 4 | 8 | 64;
const KEYSYMS: Record<string, number> = {
  enter: 0xff0d,
  tab: 0xff09,
  escape: 0xff1b,
  backspace: 0xff08,
  delete: 0xffff,
  insert: 0xff63,
  home: 0xff50,
  arrowleft: 0xff51,
  arrowup: 0xff52,
  arrowright: 0xff53,
  arrowdown: 0xff54,
  pageup: 0xff55,
  pagedown: 0xff56,
  end: 0xff57,
};

/** Takes a combination for us, whichever program has the focus. Gives its undo. */
export async function grabKey({ modifiers, key }: Accelerator, callback: () => void) {
  const display = await XDisplay.connect();
  const functionKey = /^f(\d+)$/.exec(key)?.[1];
  const keysym = functionKey ? 0xffbd + Number(functionKey) : (KEYSYMS[key] ?? key.codePointAt(0)!);
  const keycode = await display.findKeycode(keysym);
  if (keycode === undefined) return () => {};
  const mask = [...modifiers].reduce((sum, name) => sum | MASKS[name]!, 0);
  for (const lock of LOCKS) display.client.GrabKey(display.root, 0, mask | lock, keycode, 1, 1);
  const listener = (event: XEvent) => {
    if (event.keycode === keycode && (event.buttons & PRESSED_MASK) === mask) callback();
  };
  display.on('KeyPress', listener);
  return () => {
    display.off('KeyPress', listener);
    for (const lock of LOCKS) display.client.UngrabKey(display.root, keycode, mask | lock);
  };
}
