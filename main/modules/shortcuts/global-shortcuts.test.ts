import { beforeEach, expect, test, vi } from 'vitest';

const system = vi.hoisted(() => ({ held: new Set<string>(), taken: 'Alt+T' }));
vi.mock('electron', () => ({
  globalShortcut: {
    register: (keys: string) => {
      if (keys.includes('Nonsense')) throw new TypeError('conversion failure');
      if (keys === system.taken || system.held.has(keys)) return false;
      system.held.add(keys);
      return true;
    },
    unregister: (keys: string) => system.held.delete(keys),
  },
}));

const { registerMiniChatShortcut, toAccelerator, unregisterMiniChatShortcut } = await import('./global-shortcuts.ts');
const set = (keys: string | undefined) => registerMiniChatShortcut(keys, () => {});

beforeEach(() => {
  unregisterMiniChatShortcut();
  expect(set('Alt+A')).toBe(true);
});

test('a new combination takes the place of the old one', () => {
  expect(set('Alt+B')).toBe(true);
  expect([...system.held]).toEqual(['Alt+B']);
});

test.each(['Alt+T', 'Alt+Nonsense'])('the old combination stays when %s is refused', (keys) => {
  expect(set(keys)).toBe(false);
  expect([...system.held]).toEqual(['Alt+A']);
});

test('an empty combination turns the shortcut off', () => {
  expect(set('')).toBe(true);
  expect(system.held.size).toBe(0);
});

test('"Command" is the system key everywhere', () => {
  expect(toAccelerator('Command+Shift+K', 'darwin')).toBe('Command+Shift+K');
  expect(toAccelerator('Command+Shift+K', 'win32')).toBe('Super+Shift+K');
  expect(toAccelerator('CommandOrControl+K', 'linux')).toBe('CommandOrControl+K');
});
