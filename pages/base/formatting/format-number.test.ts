import { expect, test } from 'vitest';
import { formatCount, formatSize, formatThousands } from './format-number.ts';

test.each([
  [0, '0B'],
  [1023, '1023B'],
  [1536, '2KB'],
  [1_048_576, '1MB'],
  [2 ** 31, '2048MB'],
])('%d bytes are %s', (bytes, text) => expect(formatSize(bytes)).toBe(text));

test.each([
  [9999, '9,999', '9999'],
  [10_000, '10K', '1万'],
  [12_345, '12.3K', '1.2万'],
  [1_250_000, '1.3M', '125万'],
  [150_000_000, '150M', '1.5亿'],
  [-5, '-5', '-5'],
  [undefined, '0', '0'],
])('%s views are %s or %s', (count, english, chinese) => {
  expect(formatCount(count)).toBe(english);
  expect(formatCount(count, true)).toBe(chinese);
});

test('only whole digits are grouped', () => {
  expect(formatThousands(1_234_567)).toBe('1,234,567');
  expect(formatThousands(1234.5678)).toBe('1,234.5678');
});
