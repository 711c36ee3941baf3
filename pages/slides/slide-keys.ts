import { isMac } from '#pages/core/platform.ts';

const isCommand = ({ altKey, ctrlKey, metaKey }: KeyboardEvent) => !altKey && (isMac() ? metaKey : ctrlKey);

/** What a key press asks of the history of a slide. */
export function historyCommand(event: KeyboardEvent): 'UNDO' | 'REDO' | undefined {
  if (!isCommand(event)) return undefined;
  const letter = event.key.toLowerCase();
  if (letter === 'z') return event.shiftKey ? 'REDO' : 'UNDO';
  return letter === 'y' ? 'REDO' : undefined;
}

export const isSaveKey = (event: KeyboardEvent): boolean =>
  isCommand(event) && !event.shiftKey && event.key.toLowerCase() === 's';
