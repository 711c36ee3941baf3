import type { Params } from '../browser/devtools.ts';

type InputEvent = Electron.MouseInputEvent | Electron.MouseWheelInputEvent | Electron.KeyboardInputEvent;
type Command = { readonly method: string; readonly params: Params };

const MODIFIERS: Record<string, number> = { alt: 1, control: 2, ctrl: 2, meta: 4, command: 4, cmd: 4, shift: 8 };
const MOUSE_TYPES: Record<string, string> = {
  mouseDown: 'mousePressed',
  mouseUp: 'mouseReleased',
  mouseMove: 'mouseMoved',
  mouseEnter: 'mouseMoved',
  mouseLeave: 'mouseMoved',
};
/** Keys that have a name instead of a sign: `code`, key code, and the text that they type. */
const NAMED_KEYS: Record<string, readonly [key: string, keyCode: number, text?: string]> = {
  enter: ['Enter', 13, '\r'],
  return: ['Enter', 13, '\r'],
  tab: ['Tab', 9],
  escape: ['Escape', 27],
  esc: ['Escape', 27],
  backspace: ['Backspace', 8],
  delete: ['Delete', 46],
  insert: ['Insert', 45],
  home: ['Home', 36],
  end: ['End', 35],
  pageup: ['PageUp', 33],
  pagedown: ['PageDown', 34],
  left: ['ArrowLeft', 37],
  up: ['ArrowUp', 38],
  right: ['ArrowRight', 39],
  down: ['ArrowDown', 40],
  arrowleft: ['ArrowLeft', 37],
  arrowup: ['ArrowUp', 38],
  arrowright: ['ArrowRight', 39],
  arrowdown: ['ArrowDown', 40],
};

/** The protocol's form of Electron's synthetic input. */
export function toInputCommand(event: InputEvent): Command {
  const modifiers = (event.modifiers ?? []).reduce((sum, name) => sum | (MODIFIERS[name.toLowerCase()] ?? 0), 0);
  if (event.type === 'keyDown' || event.type === 'keyUp' || event.type === 'char' || event.type === 'rawKeyDown')
    return { method: 'Input.dispatchKeyEvent', params: { modifiers, ...keyParams(event) } };
  const { x, y } = event as Electron.MouseInputEvent;
  if (event.type === 'mouseWheel') {
    // Electron counts up and left as positive, the protocol down and right
    const { deltaX = 0, deltaY = 0 } = event as Electron.MouseWheelInputEvent;
    const params = { type: 'mouseWheel', x, y, deltaX: -deltaX, deltaY: -deltaY, modifiers };
    return { method: 'Input.dispatchMouseEvent', params };
  }
  const { button = 'left', clickCount = 1 } = event as Electron.MouseInputEvent;
  const type = MOUSE_TYPES[event.type];
  const isMove = type === 'mouseMoved';
  const params = { type, x, y, modifiers, button: isMove ? 'none' : button, clickCount: isMove ? 0 : clickCount };
  return { method: 'Input.dispatchMouseEvent', params };
}

function keyParams({ type, keyCode }: Electron.KeyboardInputEvent) {
  const [name, code, text] = NAMED_KEYS[keyCode.toLowerCase()] ?? [];
  if (type === 'char') return { type, text: text ?? keyCode };
  if (name) return { type, key: name, code: name, windowsVirtualKeyCode: code };
  const isFunctionKey = /^f\d+$/i.test(keyCode);
  const key = keyCode.length === 1 ? keyCode : keyCode.toUpperCase();
  const number = isFunctionKey ? 111 + Number(keyCode.slice(1)) : keyCode.toUpperCase().charCodeAt(0);
  const physical = /^[a-z]$/i.test(keyCode) ? `Key${keyCode.toUpperCase()}` : isFunctionKey ? key : '';
  return { type: type === 'keyDown' ? 'rawKeyDown' : type, key, code: physical, windowsVirtualKeyCode: number };
}
