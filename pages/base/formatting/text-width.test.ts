import { expect, test } from 'vitest';
import { displayWidth, truncateByWidth } from './text-width.ts';

test('ideographs are twice as wide', () => {
  expect(displayWidth('ab中文')).toBe(6);
  expect(displayWidth('かな')).toBe(2);
});

test.each([
  ['x'.repeat(40), 30, `${'x'.repeat(30)}...`],
  ['中'.repeat(20), 30, `${'中'.repeat(15)}...`],
  ['中'.repeat(15), 30, '中'.repeat(15)],
  ['a😀b', 2, 'a😀...'],
  ['long enough', 0, 'long enough'],
])('%s in %d columns', (text, limit, cut) => expect(truncateByWidth(text, limit)).toBe(cut));
