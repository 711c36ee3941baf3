import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TextDrawing } from './text-drawing.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a long text shows its beginning and its end first, however long a paragraph takes', () => {
  const text = Array.from({ length: 4 }, () => 'Word '.repeat(400)).join('\n\n');
  const drawing = new TextDrawing(
    () => {
      vi.advanceTimersByTime(50);
      return 'drawn';
    },
    text,
    false,
  );
  const drawn = () => drawing.groups.map(({ contents }) => Boolean(contents));
  expect(drawn()).toEqual([true, false, false, false]);
  vi.advanceTimersToNextTimer();
  expect(drawn()).toEqual([true, false, false, true]);
});
