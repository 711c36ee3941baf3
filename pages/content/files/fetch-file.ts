import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { isServiceFile } from '#pages/chat/results/stored-file-url.ts';

/** The bytes behind an address; nothing when there are more than wanted, which are then not fetched. */
export async function fetchFile(address: string, signal?: AbortSignal): Promise<Blob>;
export async function fetchFile(address: string, signal: AbortSignal | undefined, most: number): Promise<Blob | null>;
export async function fetchFile(address: string, signal?: AbortSignal, most = Infinity): Promise<Blob | null> {
  // A message can name any address: only the service itself hears who asks.
  const headers = isServiceFile(address) ? { token: getToken() } : undefined;
  const response = await fetch(address, { headers, signal });
  if (!response.ok) throw new Error(`Failed to fetch file: ${response.statusText || response.status}`);
  if (Number(response.headers.get('content-length')) > most) {
    await response.body?.cancel();
    return null;
  }
  const content = await response.blob();
  return content.size > most ? null : content;
}
