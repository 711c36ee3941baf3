import { codePoint } from 'dingbat-to-unicode';

/** One level of a list, as the Word reader gives it. */
export interface ListLevel {
  levelText?: string;
  rStyle?: Record<string, string>;
}

/** Word's bullets are private characters of symbol fonts that only Office has: here they become real ones. */
export function makeReadable(level: ListLevel): void {
  const font = level.rStyle?.['font-family']?.split(',')[0]?.replaceAll(/["']/g, '').trim();
  if (!font || !level.levelText) return;
  const text = level.levelText.replaceAll(
    /[\uf020-\uf0ff]/g,
    (bullet) => codePoint(font, bullet.charCodeAt(0) & 0xff)?.string ?? bullet,
  );
  if (text === level.levelText) return;
  level.levelText = text;
  delete level.rStyle?.['font-family'];
}
