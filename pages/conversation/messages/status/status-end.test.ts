import { expect, test } from 'vitest';
import { secondsUntilStatusEnd } from './status-end.ts';

const NOW = 1_800_000_000_500;
test.each([
  ['seconds', 1_800_000_299, 299],
  ['milliseconds', 1_800_000_299_900, 299],
  ['a time that is over', 1_799_999_999, 0],
  ['no time', undefined, 0],
])('%s', (_, end, seconds) => expect(secondsUntilStatusEnd(end, NOW)).toBe(seconds));
