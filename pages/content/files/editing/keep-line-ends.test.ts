import { expect, test } from 'vitest';
import { keepLineEnds, withLineFeeds } from './keep-line-ends.ts';

const MIXED = 'one\r\ntwo\nthree\rfour\r\n\r\nfive\n';

test.each<[what: string, change: (text: string) => string, written: string]>([
  ['nothing', (text) => text, MIXED],
  ['a letter', (text) => text.replace('two', 'Two'), MIXED.replace('two', 'Two')],
  ['a new line', (text) => text.replace('three', 'three\nand'), MIXED.replace('three\r', 'three\rand\r\n')],
  ['a line less', (text) => text.replace('four\n', ''), MIXED.replace('four\r\n', '')],
  ['an empty line less', (text) => text.replace('\n\n', '\n'), MIXED.replace('\r\n\r\n', '\r\n')],
  ['the end', (text) => `${text}six\n`, `${MIXED}six\r\n`],
  ['all', () => 'a\nb', 'a\r\nb'],
])('only what is changed gets other line ends: %s', (_what, change, written) => {
  expect(keepLineEnds(MIXED, change(withLineFeeds(MIXED)))).toBe(written);
});
