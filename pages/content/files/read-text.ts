import type { TextKey } from '#pages/base/translate.ts';
import { type DecodedText, decodeText } from './decode-text.ts';
import { fetchFile, FileTooLarge, LARGEST_DOCUMENT } from './fetch-file.ts';

type ReadText =
  | (DecodedText & { readonly problem?: undefined })
  | { readonly text?: undefined; readonly problem: TextKey };

/** The text behind an address, or why it is not shown. */
export async function readText(address: string): Promise<ReadText> {
  try {
    const content = await fetchFile(address, { most: LARGEST_DOCUMENT });
    const text = await decodeText(new Uint8Array(await content.arrayBuffer()));
    return text ?? { problem: 'file_not_text' };
  } catch (error) {
    if (error instanceof FileTooLarge) return { problem: 'file_too_large' };
    throw error;
  }
}
