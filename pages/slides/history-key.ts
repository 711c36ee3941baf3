import { isMac } from '#pages/core/platform.ts';

/** What a key press asks of the history of a slide. */
export function historyCommand({
  key,
  altKey,
  ctrlKey,
  metaKey,
  shiftKey,
}: KeyboardEvent): 'UNDO' | 'REDO' | undefined {
  if (altKey || !(isMac() ? metaKey : ctrlKey)) return undefined;
  const letter = key.toLowerCase();
  if (letter === 'z') return shiftKey ? 'REDO' : 'UNDO';
  return letter === 'y' ? 'REDO' : undefined;
}
