import { expect, test } from 'vitest';
import { linkedFile } from './local-path.ts';

test.each([
  ['out/a%20b.md#top', '/home/ada/out/a b.md'],
  ['file:///tmp/a%20b.md', '/tmp/a b.md'],
  ['file:///C:/a.md', 'C:/a.md'],
  ['C:%5C.a%5Cb.md', 'C:\\.a\\b.md'],
  ['file://host/a.md', undefined],
  ['file:////host/a.md', undefined],
  ['https://a.example/a.md', undefined],
])('%s leads to the file %s', (address, path) => expect(linkedFile(address, '/home/ada')).toBe(path));
