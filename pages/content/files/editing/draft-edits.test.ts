import { expect, test } from 'vitest';
import { applyEdits, DraftEdits } from './draft-edits.ts';

type Change = readonly [at: number, removed: number, text: string];

test.each<[what: string, changes: readonly Change[], text: string]>([
  ['a word', [[4, 3, 'TWO']], 'one TWO three'],
  [
    'typing',
    [
      [3, 0, '!'],
      [4, 0, '?'],
    ],
    'one!? two three',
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
    'ontwo three',
  ],
  [
    'all',
    [
      [0, 13, ''],
      [0, 0, 'new'],
    ],
    'new',
  ],
])('the edits make the new text of the stored one: %s', (_what, changes, text) => {
  const edits = new DraftEdits();
  for (const [rangeOffset, rangeLength, added] of changes) edits.add([{ rangeOffset, rangeLength, text: added }]);
  expect(applyEdits('one two three', edits.list)).toBe(text);
});
