import { expect, test } from 'vitest';
import { normalizeAppTags } from './normalize-app-tags.ts';

const cases: readonly [text: string, normalized: string][] = [
  ['<deliver_assets>a</deliver_assets>', '<deliver-assets>a</deliver-assets>'],
  ['<genui:card title="a">b</genui:card>', '<genui-card title="a">b</genui-card>'],
  ['[the `report`](sandbox:/workspace/out/a.md)', '<filepath>out/a.md</filepath>'],
  ['[a](sandbox:/workspace/a%20(1).md) (b)', '<filepath>a (1).md</filepath> (b)'],
  ['![Tides](sandbox:/workspace/out/a b.png)', '![Tides](<out/a b.png>)'],
  ['<genui-input name="a" /> b', '<genui-input name="a"></genui-input> b'],
  ['<genui-text size="1">\n\na\n\n\nb</genui-text>', '<genui-text size="1">a b</genui-text>'],
  [
    '<genui-row>\n  <genui-col>a</genui-col>\n\n  <genui-col>b</genui-col>\n</genui-row>',
    '<genui-row>\n<genui-col>a</genui-col>\n<genui-col>b</genui-col>\n</genui-row>',
  ],
  ['a [link](https://example.com) stays', 'a [link](https://example.com) stays'],
];

test.each(cases)('%j', (text, normalized) => expect(normalizeAppTags(text)).toBe(normalized));
