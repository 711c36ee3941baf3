import { expect, test } from 'vitest';
import { readTerminalText } from './terminal-text.ts';

test.each([
  ['colours', '\x1b[1;32m✓\x1b[0m 12 passed \x1b[38;2;1;2;3mfast\x1b[K', '✓ 12 passed fast'],
  ['a link and a title', '\x1b]0;npm\x07\x1b]8;;https://a.example\x1b\\docs\x1b]8;;\x1b\\ \x1b(Bend', 'docs end'],
  ['a progress bar', ' 10%\r 50%\r100%\ndone\r\nnext\n', '100%\ndone\nnext\n'],
  ['plain text', 'a [32m] b\n\tc', 'a [32m] b\n\tc'],
])('%s', (_name, written, seen) => expect(readTerminalText(written)).toBe(seen));
