import { expect, test } from 'vitest';
import { createCodec } from '../pages/codec.ts';

const { encode, decode } = createCodec();

const values: Record<string, unknown> = {
  text: 'a "quoted" text \u2028 with \u{1f600}',
  'undefined in a list': [1, undefined, 'last'],
  'undefined in an object': { given: undefined },
  'numbers that JSON loses': [NaN, -Infinity, 12345678901234567890n],
  date: new Date(0),
  'map of sets': new Map([[{ key: 1 }, new Set(['a', 'b'])]]),
  bytes: new Uint8Array([0, 127, 255]),
  'other typed array': new Float64Array([0.5, -1]),
  buffer: new Uint8Array([1, 2, 3]).buffer,
  'data that looks like ours': { $: 'Date', value: 1 },
  expression: /a+/gi,
};
for (const [name, value] of Object.entries(values))
  test(`${name} arrives as it was sent`, () => expect(decode(encode(value))).toStrictEqual(value));

test('an error keeps its kind, message and stack', () => {
  const error = new TypeError('wrong');
  expect(decode(encode(error))).toMatchObject({ name: 'TypeError', message: 'wrong', stack: error.stack });
});

test('a function is refused, as in Electron', () => {
  expect(() => encode({ callback: () => {} })).toThrow('could not be cloned');
});
