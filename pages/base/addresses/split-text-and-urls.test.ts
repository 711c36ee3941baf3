import { expect, test } from 'vitest';
import { splitTextAndUrls } from './split-text-and-urls.ts';

const urlsIn = (text: string) => {
  const segments = splitTextAndUrls(text);
  expect(segments.map((segment) => segment.text).join('')).toBe(text);
  return segments.filter(({ isUrl }) => isUrl).map((segment) => segment.text);
};

test('the punctuation of a sentence is no part of an address', () => {
  expect(urlsIn('See https://a.example/b, (HTTP://b.example/c?d=1) or https://c.example.')).toEqual([
    'https://a.example/b',
    'HTTP://b.example/c?d=1',
    'https://c.example',
  ]);
  expect(urlsIn('(https://a.example/Tide_(film)), https://a.example/plan.pdf...')).toEqual([
    'https://a.example/Tide_(film)',
    'https://a.example/plan.pdf',
  ]);
  expect(urlsIn('请看https://a.example/上海。谢谢！（https://b.example/c）')).toEqual([
    'https://a.example/上海',
    'https://b.example/c',
  ]);
  expect(urlsIn('no address: https://')).toEqual([]);
});
