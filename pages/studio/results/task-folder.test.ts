import { expect, test } from 'vitest';
import { flattenFolderTree } from './folder-archive.ts';
import { buildTaskFolder } from './task-folder.ts';

test('files lie in the folders of their names, and none climbs out of its archive', () => {
  const names = ['a.txt', 'docs/b.md', 'docs/img/c.png', '../../etc/d', './e', 'constructor/f'];
  const folder = buildTaskFolder(names.map((file_name) => ({ file_name, file_url: file_name })));
  expect(flattenFolderTree(folder).map(({ name }) => name)).toEqual([
    'a.txt',
    'e',
    'docs/b.md',
    'docs/img/c.png',
    'etc/d',
    'constructor/f',
  ]);
});
