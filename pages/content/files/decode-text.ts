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
  if (bytes.includes(0)) return undefined;
  if (isIn('utf-8', bytes)) return 'utf-8';
  if (isPacked(bytes)) return undefined;
  if (isChineseLanguage(getLanguage()) && isIn('gb18030', bytes)) return 'gb18030';
  const { detect } = await import('chardet');
  const guess = detect(bytes) ?? '';
  return isIn(guess, bytes) ? guess.toLowerCase() : 'windows-1252';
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
