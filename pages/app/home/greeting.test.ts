import { expect, test } from 'vitest';
import { greetingAt } from './greeting.ts';

test('the greeting follows the hours of the day', () => {
  const hours = [0, 11, 12, 13, 14, 17, 18, 23];
  expect(hours.map((hour) => greetingAt(hour).split(',')[0])).toEqual([
    'Good morning',
    'Good morning',
    ...Array<string>(4).fill('Good afternoon'),
    'Good evening',
    'Good evening',
  ]);
});
