import { expect, test } from 'vitest';
import { ChangedPart } from './changed-part.ts';

type Change = readonly [at: number, removed: number, text: string];

test.each<[what: string, changes: readonly Change[], part: string]>([
  ['a word', [[4, 3, 'TWO']], 'TWO'],
  [
    'typing',
    [
      [3, 0, '!'],
      [4, 0, '?'],
    ],
    '!?',
  ],
  [
    'two places, the later one first',
    [
      [8, 5, '3'],
      [0, 3, '1'],
    ],
    '1 two 3',
  ],
  [
    'two places, the earlier one first',
    [
      [0, 3, '1'],
      [6, 5, '3'],
    ],
    '1 two 3',
  ],
  [
    'what was typed is deleted',
    [
      [3, 0, 'abc'],
      [2, 5, ''],
    ],
    '',
  ],
  [
    'all',
    [
      [0, 13, ''],
      [0, 0, 'new'],
    ],
    'new',
  ],
])('the changed part and the kept text make the new one: %s', (_what, changes, part) => {
  const kept = 'one two three';
  const changed = new ChangedPart(kept.length);
  let text = kept;
  for (const [rangeOffset, rangeLength, added] of changes) {
    changed.add([{ rangeOffset, rangeLength, text: added }]);
    text = text.slice(0, rangeOffset) + added + text.slice(rangeOffset + rangeLength);
  }
  const { before, behind, end } = changed;
  expect(text.slice(before, end)).toBe(part);
  expect(kept.slice(0, before) + part + kept.slice(kept.length - behind)).toBe(text);
});
