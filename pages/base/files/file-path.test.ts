import { expect, test } from 'vitest';
import { baseName, isAbsolutePath, joinPath, splitExtension } from './file-path.ts';

test('parts of a path', () => {
  expect(baseName('a/b.txt')).toBe('b.txt');
  expect(baseName('a/b/')).toBe('a/b/');
  expect(splitExtension('a.tar.gz')).toEqual({ ext: 'gz', baseName: 'a.tar' });
  expect(splitExtension('.env')).toEqual({ ext: 'env', baseName: '' });
  expect(splitExtension('notes')).toEqual({ ext: '', baseName: 'notes' });
});

test.each([
  ['/a', true],
  ['c:\\a', true],
  ['D:/a', true],
  ['c:a', false],
  ['./a', false],
])('%s is absolute: %s', (path, isAbsolute) => expect(isAbsolutePath(path)).toBe(isAbsolute));

test.each([
  ['/work/', '/a\\b.txt', '/work/a/b.txt'],
  ['/', 'a', '/a'],
  ['', 'a', 'a'],
  ['/work', undefined, '/work'],
])('%s and %s join to %s', (folder, name, path) => expect(joinPath(folder, name)).toBe(path));
