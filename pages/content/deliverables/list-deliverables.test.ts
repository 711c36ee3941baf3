import { expect, test } from 'vitest';
import { listDeliverables } from './list-deliverables.ts';

const lists: readonly [what: string, text: string, paths: string[]][] = [
  [
    'tags',
    '<path>/workspace/a.md</path>\n<path>b c d.pdf</path><path>b c d.pdf</path>',
    ['/workspace/a.md', 'b c d.pdf'],
  ],
  ['marks, also around what is no path', '[file]a.md[/file] [FILE]the second one[/FILE]', ['a.md', 'the second one']],
  ['escaped signs', '&lt;path&gt;salt &amp; pepper.md&lt;/path&gt;', ['salt & pepper.md']],
  [
    'lines, but no sentence that names a path',
    'out/a.md\nAll files are in out/b\nhttps://a.example/\n',
    ['out/a.md', 'https://a.example/'],
  ],
  ['a list within code', '<deliver-assets>out/a.md</deliver-assets>', ['out/a.md']],
  ['nothing', '<deliver-assets>\n\n</deliver-assets>', []],
];

test.each(lists)('%s', (_what, text, paths) => {
  expect(listDeliverables(text)).toEqual(paths);
});
