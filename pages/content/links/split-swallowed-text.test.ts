import { expect, test } from 'vitest';
import { splitSwallowedText } from './split-swallowed-text.ts';

const cases: readonly [text: string, parts: ReturnType<typeof splitSwallowedText>][] = [
  ['https://example.com/a', []],
  ['a label', []],
  [
    'https://example.com/a。请看',
    [{ text: 'https://example.com/a', address: 'https://example.com/a' }, { text: '。请看' }],
  ],
  [
    'www.example.com.请看https://b.example/c，好',
    [
      { text: 'www.example.com', address: 'http://www.example.com' },
      { text: '.' },
      { text: '请看' },
      { text: 'https://b.example/c', address: 'https://b.example/c' },
      { text: '，好' },
    ],
  ],
];

test.each(cases)('%s', (text, parts) => expect(splitSwallowedText(text)).toEqual(parts));
