import { isMac } from '#pages/core/platform.ts';

/** What a key event says of the key and of the modifiers that are held. */
export type KeyPress = Pick<KeyboardEvent, 'code' | 'key' | 'ctrlKey' | 'altKey' | 'shiftKey' | 'metaKey'>;

/** Keys whose name in a shortcut is not their code. */
const KEY_NAMES: Readonly<Record<string, string>> = {
  ArrowUp: 'Up',
  ArrowDown: 'Down',
  ArrowLeft: 'Left',
  ArrowRight: 'Right',
  Minus: '-',
  Equal: '=',
  BracketLeft: '[',
  BracketRight: ']',
  Backslash: '\\',
  Semicolon: ';',
  Quote: "'",
  Backquote: '`',
  Comma: ',',
  Period: '.',
  Slash: '/',
};
const LETTER_OR_DIGIT = /^(?:Key|Digit)([A-Z\d])$/;
const FUNCTION_KEY = /^F([1-9]|1[0-2])$/;
const NAMED_KEY = /^(Space|Enter|Tab|Escape|Backspace|Delete|Insert|Home|End|PageUp|PageDown)$/;

function keyName({ code, key }: KeyPress): string | undefined {
  const [, sign] = LETTER_OR_DIGIT.exec(code) ?? [];
  if (sign) return sign;
  if (FUNCTION_KEY.test(code) || NAMED_KEY.test(code)) return code;
  // The digits of the number pad.
  return KEY_NAMES[code] ?? (/^[a-z\d]$/i.test(key) ? key.toUpperCase() : undefined);
}

/** The shortcut as the shell registers it, such as "Ctrl+Shift+K"; nothing for a press that makes none. */
export function readShortcut(press: KeyPress): string | undefined {
  const key = keyName(press);
  if (!key) return undefined;
  const modifiers = [
    press.ctrlKey && 'Ctrl',
    press.altKey && 'Alt',
    press.shiftKey && 'Shift',
    press.metaKey && 'Command',
  ].filter((name) => name !== false);
  // Shift alone is part of writing: no program would get a capital letter any more.
  const isFree = modifiers.some((name) => name !== 'Shift') || (press.shiftKey && FUNCTION_KEY.test(key));
  return isFree ? [...modifiers, key].join('+') : undefined;
}

const MAC_SIGNS: Readonly<Record<string, string>> = { Command: '⌘', Ctrl: '⌃', Alt: '⌥', Shift: '⇧' };

export function formatShortcutForDisplay(shortcut = ''): string {
  if (!isMac()) return shortcut;
  return shortcut.replace(/Command|Ctrl|Alt|Shift/g, (name) => MAC_SIGNS[name] ?? name).replaceAll('+', ' ');
}
