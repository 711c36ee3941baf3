import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { isServiceFile } from '#pages/chat/results/stored-file-url.ts';

/** In bytes. Texts, sheets and Word files above it would take all memory of the page. */
export const LARGEST_DOCUMENT = 50e6;

export class FileTooLarge extends Error {}

interface FetchOptions {
  readonly signal?: AbortSignal;
  /** In bytes; of a larger file not even the rest is fetched. */
  readonly most?: number;
}

export async function fetchFile(address: string, { signal, most = Infinity }: FetchOptions = {}): Promise<Blob> {
  // An empty address is that of the page itself.
  if (!address) throw new Error('The file has no address');
  // A message can name any address: only the service itself hears who asks.
  const headers = isServiceFile(address) ? { token: getToken() } : undefined;
  const response = await fetch(address, { headers, signal });
  if (!response.ok) throw new Error(`Failed to fetch file: ${response.statusText || response.status}`);
  if (Number(response.headers.get('content-length')) > most) {
    await response.body?.cancel();
    throw new FileTooLarge();
  }
  const content = await response.blob();
  if (content.size > most) throw new FileTooLarge();
  return content;
}
