import type { TextKey } from '#pages/base/translate.ts';
import { type DecodedText, decodeText } from './decode-text.ts';
import { fetchFile } from './fetch-file.ts';

/** In bytes. Above it a page would run out of memory, or of its user's patience. */
export const LARGEST_DOCUMENT = 50e6;

type ReadText =
  | (DecodedText & { readonly problem?: undefined })
  | { readonly text?: undefined; readonly problem: TextKey };

/** The text behind an address, or why there is none. */
export async function readText(address: string): Promise<ReadText> {
  const content = await fetchFile(address, undefined, LARGEST_DOCUMENT);
  if (!content) return { problem: 'file_too_large' };
  const text = await decodeText(new Uint8Array(await content.arrayBuffer()));
  return text ?? { problem: 'file_not_text' };
}
