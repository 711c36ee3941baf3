import { expect, test } from 'vitest';
import { isRepeated } from './repeated-notification.ts';

test('three pages that ask for the same notification show one', () => {
  const finished = (chatId: number) => ({ title: 'Done', body: 'The chat has finished', data: { chatId } });
  expect([0, 10, 4999].map((now) => isRepeated(finished(1), now))).toEqual([false, true, true]);
  expect(isRepeated(finished(2), 4999)).toBe(false);
  expect(isRepeated(finished(1), 5000)).toBe(false);
});
