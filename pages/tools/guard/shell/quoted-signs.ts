import { expandBraces } from '../expand-braces.ts';
import { NOTHING } from './text-values.ts';

/** Signs that quotes keep from the shell, and how they are written until it would have read them. */
const PROTECTED: Readonly<Record<string, string>> = {
  '{': '\u{E003}',
  ',': '\u{E004}',
  '}': '\u{E005}',
  '~': '\u{E006}',
};
const PLAIN = Object.fromEntries(Object.entries(PROTECTED).map(([sign, kept]) => [kept, sign]));
export const protect = (text: string) => text.replace(/[{,}~]/g, (sign) => PROTECTED[sign] ?? sign);
export const restore = (text: string) =>
  text
    .replaceAll(NOTHING, '')
    .replace(/^\u{E006}/u, './~')
    .replace(/[\u{E003}-\u{E006}]/gu, (kept) => PLAIN[kept] ?? kept);

const RANGE = /\{(?:(-?\d+)\.\.(-?\d+)|([a-z])\.\.([a-z]))(?:\.\.-?\d+)?\}/gi;

/** `{a..c}` are `{a,b,c}`. Of numbers the first and the last stand for all. */
const expandRanges = (text: string) =>
  text.replace(RANGE, (_all, first?: string, last = '', start = '', end = '') => {
    if (first) return first === last ? first : `{${first},${last}}`;
    const [low = 0, high = 0] = [start, end].map((sign: string) => sign.codePointAt(0) ?? 0).toSorted((a, b) => a - b);
    const signs = Array.from({ length: high - low + 1 }, (_item, index) => String.fromCodePoint(low + index));
    return signs.length === 1 ? signs.join('') : `{${signs.join(',')}}`;
  });

/** The texts that the shell makes of one with braces. */
export const expandAll = (text: string): readonly string[] =>
  text.includes('{') ? expandBraces(expandRanges(text)) : [text];
