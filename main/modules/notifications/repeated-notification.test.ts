import { expect, test } from 'vitest';
import { rememberIfNew } from './repeated-notification.ts';

test('three pages that ask for the same notification show one', () => {
  const finished = (chatId: number) => ({ title: 'Done', body: 'The chat has finished', data: { chatId } });
  expect([0, 10, 4999].map((now) => rememberIfNew(finished(1), now))).toEqual([true, false, false]);
  expect(rememberIfNew(finished(2), 4999)).toBe(true);
  expect(rememberIfNew(finished(1), 5000)).toBe(true);
});
