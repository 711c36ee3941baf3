import { expect, test } from 'vitest';
import { cleanFileContent } from './clean-file-content.ts';

test.each([
  [
    'heading and numbers go, indentation stays',
    'Contents of a.py:\n   9→def f():\n  10→    return 1',
    'def f():\n    return 1',
  ],
  ['blank lines and a notice do not count', '\n1\ta\n\n(3 lines cut)\n5\tb', '\na\n\n(3 lines cut)\nb'],
  ['numbers of the file stay', 'scores\n3: Ann\n2: Bob', 'scores\n3: Ann\n2: Bob'],
  ['numbers that fall are of the file', '3: Ann\n2: Bob', '3: Ann\n2: Bob'],
  ['a cut line may be a number itself', '1→8: x\n2→7: y', '8: x\n7: y'],
  ['escaped line breaks of a whole result', String.raw`1→x\n2→y`, 'x\n\ny'],
  [
    'an escaped line break in code is code',
    String.raw`print("a\n")` + '\nprint("b")',
    String.raw`print("a\n")` + '\nprint("b")',
  ],
  ['many empty lines are two', 'a\n\n\n\nb', 'a\n\nb'],
])('%s', (_, content, cleaned) => expect(cleanFileContent(content)).toBe(cleaned));

test('a record shows as JSON, nothing as nothing', () => {
  expect(cleanFileContent({ a: 1 })).toBe('{"a":1}');
  expect(cleanFileContent(undefined)).toBe('');
});
