import { expect, test } from 'vitest';
import { type FileEntry, formatFileSize, rowsOf, sortEntries, treeOfFound } from './file-tree.ts';

const file = (path: string): FileEntry => ({ path, name: path.split('/').at(-1)!, isFolder: false });

test('folders stand before files, and letter case does not matter', () => {
  const entries = [file('c.txt'), file('B.md'), { ...file('b'), isFolder: true }, { ...file('A'), isFolder: true }];
  expect(sortEntries(entries).map(({ name }) => name)).toEqual(['A', 'b', 'B.md', 'c.txt']);
});

test('found files stand in the folders that lead to them', () => {
  const tree = treeOfFound(['web/b/x.ts', 'x.md', 'web/a/x.ts', 'web/x.ts'].map(file));
  const shown = rowsOf(tree, (path) => path !== 'web/b').map(({ entry, level }) => `${level} ${entry.path}`);
  expect(shown).toEqual(['0 web', '1 web/a', '2 web/a/x.ts', '1 web/b', '1 web/x.ts', '0 x.md']);
});

test('sizes are short', () => {
  expect([1536, 1024, 1000, 1_048_575, 3 * 1024 ** 3].map(formatFileSize)).toEqual([
    '1.5 KB',
    '1 KB',
    '1000 B',
    '1024 KB',
    '3 GB',
  ]);
});
