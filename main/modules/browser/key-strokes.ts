const MODIFIERS: Readonly<Record<string, number>> = {
  alt: 1,
  option: 1,
  control: 2,
  ctrl: 2,
  meta: 4,
  command: 4,
  cmd: 4,
  shift: 8,
};
/** `key`, code of the key, and the text that it types. */
const NAMED_KEYS: Readonly<Record<string, readonly [key: string, keyCode: number, text?: string]>> = {
  enter: ['Enter', 13, '\r'],
  return: ['Enter', 13, '\r'],
  space: [' ', 32, ' '],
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
};
/** On a Mac these are menu commands, which a key alone doesn't cause. */
const MAC_COMMANDS: Readonly<Record<string, string>> = { a: 'selectAll', z: 'undo' };

interface KeyStroke {
  readonly modifiers: number;
  readonly key: string;
  readonly code: string;
  readonly windowsVirtualKeyCode: number;
  readonly text?: string;
  readonly commands?: readonly string[];
}

function findKey(name: string): Omit<KeyStroke, 'modifiers'> {
  const [key, keyCode, text] = NAMED_KEYS[name.toLowerCase().replace(/^arrow/, '')] ?? [];
  if (key) return { key, code: key.trim() || 'Space', windowsVirtualKeyCode: keyCode!, text };
  const functionKey = /^f([1-9]|1\d|2[0-4])$/i.exec(name);
  if (functionKey)
    return { key: name.toUpperCase(), code: name.toUpperCase(), windowsVirtualKeyCode: 111 + Number(functionKey[1]) };
  if (!/^.$/u.test(name)) throw new Error(`Unknown key: ${name}`);
  const capital = name.toUpperCase();
  const code = /[A-Z]/.test(capital) ? `Key${capital}` : /\d/.test(name) ? `Digit${name}` : '';
  return { key: name, code, windowsVirtualKeyCode: /^[A-Z\d]$/.test(capital) ? capital.charCodeAt(0) : 0, text: name };
}

/** What the protocol needs for a key to do in the page what it does for a user. */
export function toKeyStroke(name: string, modifierNames: readonly unknown[]): KeyStroke {
  const modifiers = modifierNames.reduce<number>((sum, one) => {
    const modifier = MODIFIERS[String(one).toLowerCase()];
    if (!modifier) throw new Error(`Unknown modifier: ${String(one)}`);
    return sum | modifier;
  }, 0);
  const isCommand = (modifiers & (MODIFIERS.control! | MODIFIERS.meta!)) !== 0;
  const isShifted = (modifiers & MODIFIERS.shift!) !== 0;
  const { text, ...key } = findKey(isShifted && name.length === 1 ? name.toUpperCase() : name);
  const usesClipboard =
    (isCommand && /^([cvx]|insert)$/i.test(key.key)) || (isShifted && /^(insert|delete)$/i.test(key.key));
  if (usesClipboard) throw new Error("The clipboard is the user's. Type the text instead");
  const command = process.platform === 'darwin' && modifiers === MODIFIERS.meta ? MAC_COMMANDS[key.key] : undefined;
  return { modifiers, ...key, ...(text && !isCommand && { text }), ...(command && { commands: [command] }) };
}
