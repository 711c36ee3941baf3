import { expect, test } from 'vitest';
import { formatLogData } from './format-log-data.ts';

const cases: [value: unknown, text: string][] = [
  ['100 %d\nnext', '100 %d\nnext'],
  [{ msg: 'Done' }, 'Done'],
  [{ msg: 'Done', status: 200, none: undefined }, 'Done {"status":200}'],
  [{ status: 200 }, '{"status":200}'],
  [{ msg: 'Failed:', error: new TypeError('no') }, 'Failed: {"error":"TypeError: no"}'],
  [[1, 2], '[1,2]'],
  [null, 'null'],
];
for (const [value, text] of cases) test(text, () => expect(formatLogData(value)).toBe(text));

test('a record that refers to itself has a text as well', () => {
  const record: Record<string, unknown> = { name: 'loop' };
  record.self = record;
  expect(formatLogData(record)).toContain('loop');
});
