import { expect, test } from 'vitest';
import { isChineseLanguage, parseAcceptLanguage } from './language.ts';

test.each([
  ['zh-CN,zh;q=0.9,en;q=0.8', 'zh'],
  ['en-US,en;q=0.9', 'en'],
  ['fr;q=0.5, de', 'de'],
  ['en;q=0.4,zh-Hans;q=0.7', 'zh'],
  ['', 'en'],
])('"%s" prefers %s', (header, language) => expect(parseAcceptLanguage(header)).toBe(language));

test.each([
  ['zh-Hans', true],
  ['zh-CN', true],
  ['ZH', true],
  ['zh-TW', false],
  ['zh_CN', false],
  ['', false],
])('%s is Chinese: %s', (code, isChinese) => expect(isChineseLanguage(code)).toBe(isChinese));
