const MODIFIERS: Record<string, 'ctrl' | 'alt' | 'shift' | 'meta'> = {
  command: 'meta',
  cmd: 'meta',
  control: 'ctrl',
  ctrl: 'ctrl',
  commandorcontrol: 'ctrl',
  cmdorctrl: 'ctrl',
  alt: 'alt',
  option: 'alt',
  altgr: 'alt',
  shift: 'shift',
  super: 'meta',
  meta: 'meta',
};
/** Electron's names of keys, where the browser has another one for `event.key`. */
const KEYS: Record<string, string> = {
  plus: '+',
  space: ' ',
  return: 'enter',
  esc: 'escape',
  up: 'arrowup',
  down: 'arrowdown',
  left: 'arrowleft',
  right: 'arrowright',
  del: 'delete',
};

export type Accelerator = { readonly modifiers: ReadonlySet<string>; readonly key: string; readonly name: string };

/** Reads "CmdOrCtrl+Shift+K". The name is the same for all spellings of one combination. */
export function parseAccelerator(text: string): Accelerator {
  const parts = text.toLowerCase().replace(/\+\+$/, '+plus').split('+');
  const last = parts.pop()!;
  const modifiers = new Set<string>();
  for (const part of parts) {
    const modifier = MODIFIERS[part];
    if (!modifier) throw new TypeError(`Error processing argument at index 0, conversion failure from ${text}`);
    modifiers.add(modifier);
  }
  if (!last || MODIFIERS[last])
    throw new TypeError(`Error processing argument at index 0, conversion failure from ${text}`);
  const key = KEYS[last] ?? last;
  return { modifiers, key, name: keyName({ modifiers, key }) };
}

export function keyName({ modifiers, key }: Pick<Accelerator, 'modifiers' | 'key'>) {
  return [...['ctrl', 'alt', 'shift', 'meta'].filter((one) => modifiers.has(one)), key].join('+');
}
