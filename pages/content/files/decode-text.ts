import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';

export interface DecodedText {
  readonly text: string;
  /** As `TextDecoder` names it. Only "utf-8" can be written again. */
  readonly encoding: string;
}

/** The text of a file in whatever encoding it is; nothing for bytes that are no text. */
export async function decodeText(bytes: Uint8Array): Promise<DecodedText | undefined> {
  const encoding = await findEncoding(bytes);
  return encoding === undefined ? undefined : { text: new TextDecoder(encoding).decode(bytes), encoding };
}

async function findEncoding(bytes: Uint8Array): Promise<string | undefined> {
  const [first, second] = bytes;
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  if (bytes.includes(0)) return ['utf-16le', 'utf-16be'].find((encoding) => isWideText(encoding, bytes));
  if (isEscapedJapanese(bytes)) return 'iso-2022-jp';
  if (isIn('utf-8', bytes)) return 'utf-8';
  if (isPacked(bytes)) return undefined;
  if (isChineseLanguage(getLanguage()) && isIn('gb18030', bytes)) return 'gb18030';
  const { detect } = await import('chardet');
  const guess = detect(bytes) ?? '';
  return isIn(guess, bytes) ? guess.toLowerCase() : 'windows-1252';
}

/** Without a mark only the content tells: a text has blanks or full stops, and no codes that stand for nothing. */
function isWideText(encoding: string, bytes: Uint8Array): boolean {
  const start = new TextDecoder(encoding).decode(bytes.subarray(0, 4096), { stream: true });
  const isText = /[\t\n\r 。，、]/.test(start) && !/[\p{Cn}\p{Co}]|[^\P{Cc}\t\n\f\r]/u.test(start);
  return isText && isIn(encoding, bytes);
}

/** As mail programs write it: in seven bits, so that it would also pass for UTF-8. */
function isEscapedJapanese(bytes: Uint8Array): boolean {
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 4096));
  return ['\u001B$B', '\u001B$@'].some((sign) => start.includes(sign)) && isIn('iso-2022-jp', bytes);
}

/** Small packed files can do without zeros, but not without the codes that no text has: from 1 to 6, and from 14 to 26. */
function isPacked(bytes: Uint8Array): boolean {
  const start = bytes.subarray(0, 4096);
  return start.filter((byte) => byte < 7 || (byte > 13 && byte < 27)).length > start.length / 50;
}

function isIn(encoding: string, bytes: Uint8Array): boolean {
  try {
    new TextDecoder(encoding, { fatal: true }).decode(bytes);
    return true;
  } catch {
    return false;
  }
}
