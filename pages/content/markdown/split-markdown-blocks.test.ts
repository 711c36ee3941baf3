import { expect, test } from 'vitest';
import { demoAnswer } from './demo-answer.ts';
import { splitMarkdownBlocks } from './split-markdown-blocks.ts';

const filled = (text: string) => splitMarkdownBlocks(text).filter((block) => block.trim());

const kept: readonly [name: string, text: string, blocks: number][] = [
  ['a widget with blank lines', 'a\n\n<genui-card title="x">\n\n- b\n\n- c\n\n</genui-card>\n\nd', 3],
  [
    'widgets of one name inside each other',
    '<genui-box>\n\n<genui-box>\n\na\n\n</genui-box>\n\nb\n\n</genui-box>\n\nc',
    2,
  ],
  ['reasoning that is not finished', 'a\n\n<think>\n\nb\n\n- c', 2],
  ['deliverables', '<deliver_assets>\n\na\n\n</deliver_assets>\n\nb', 2],
  ['a formula with a blank line', '$$\na\n\nb\n$$\n\nc', 2],
  ['a formula whose end stands alone', '$$\na\n\n$$\n\nc', 2],
  ['folded text', '<details>\n<summary>a</summary>\n\nb\n\n</details>\n\nc', 2],
  ['tags that are only named', 'Close `<think>` first.\n\n```html\n<div>\n```\n\na', 3],
  ['a self-closing widget', '<genui-input name="a" />\n\nb', 2],
];

test.each(kept)('%s stays in one block', (_name, text, blocks) => expect(filled(text)).toHaveLength(blocks));

test('the blocks give the text back, wherever it is cut', () => {
  for (const text of [
    ...Object.values(demoAnswer),
    ...kept.map(([, source]) => source),
    '- a\n\n\n  b\n\t\n1. c\n\n[d]: e\nf',
  ])
    for (let length = 0; length <= text.length; length += 1)
      expect(splitMarkdownBlocks(text.slice(0, length)).join('')).toBe(text.slice(0, length));
});
