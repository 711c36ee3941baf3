import type { Outcome } from '#contract/bridge/outcome.ts';
import { isMac } from '#pages/core/platform.ts';

const MAC_SYSTEM = [
  'Command+Tab Shift+Command+Tab Command+Space Shift+Command+Space Alt+Command+Space',
  'Shift+Command+3 Shift+Command+4 Shift+Command+5 Shift+Command+6',
  'Alt+Command+Escape Ctrl+Command+Q Shift+Command+Q',
  'Ctrl+Up Ctrl+Down Ctrl+Left Ctrl+Right',
  'Command+H Alt+Command+H Command+Q Command+M Command+W',
];
const OTHER_SYSTEMS = [
  'Ctrl+Alt+Delete Alt+Tab Alt+Shift+Tab Alt+Escape Alt+F4 Ctrl+Escape Ctrl+Shift+Escape',
  'Command+L Command+D Command+E Command+R Command+Tab Command+Space Command+I Shift+Command+S',
  'Ctrl+Command+D Ctrl+Command+F4 Ctrl+Command+Left Ctrl+Command+Right',
];
const withKeys = (modifier: string, keys: string) => Array.from(keys, (key) => `${modifier}+${key}`);

/** Combinations that are taken on this system, by whoever has them. */
function takenShortcuts(): Readonly<Record<string, readonly string[]>> {
  const modifier = isMac() ? 'Command' : 'Ctrl';
  return {
    'the system': (isMac() ? MAC_SYSTEM : OTHER_SYSTEMS).flatMap((line) => line.split(' ')),
    'common apps': [...withKeys(modifier, 'CVXZASFNOP'), isMac() ? 'Shift+Command+Z' : 'Ctrl+Y'],
    'this app': withKeys(modifier, ',KTW'),
  };
}

/** Whether a recorded shortcut is free. */
export function validateShortcut(shortcut: string): Outcome {
  const owner = Object.entries(takenShortcuts()).find(([, shortcuts]) => shortcuts.includes(shortcut));
  return owner ? { success: false, error: `The shortcut ${shortcut} belongs to ${owner[0]}` } : { success: true };
}
