import { storageApi } from '#pages/core/api/storage.ts';
import { sendThroughShell } from '#pages/core/api/proxy-transport.ts';
import { listenToHost } from './host.ts';

/** Bytes that are no text in UTF-8 would come back as others: such a file isn't opened. */
const decode = (bytes: ArrayBuffer) => new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes);

/** None where there is no such file. Without an answer it fails: the file may be there. */
export async function readSlideFile(chatId: number, path: string | undefined): Promise<string | undefined> {
  if (!chatId || !path) return undefined;
  const file = await storageApi.getStorageFile({ chat_id: chatId, file_path: path });
  if (file.isOutOfReach) throw new Error(file.error);
  return !file.error && file.isText ? decode(file.rawContent) : undefined;
}

/** What the editor's page reads for this one, by file. */
const coming = new Map<string, Promise<string | undefined>>();

/** The editor's page has asked for this slide already, when it made the frame. */
export function awaitFromHost(path: string): void {
  const { promise, resolve } = Promise.withResolvers<string | undefined>();
  coming.set(path, promise);
  const stopListening = listenToHost(({ type, payload }) => {
    if (type !== 'SLIDE_READ' || payload?.path !== path) return;
    stopListening();
    resolve(payload.text);
  });
}

async function takeFromHost(path = ''): Promise<string | undefined> {
  const text = coming.get(path);
  coming.delete(path);
  return text;
}

/**
 * The text of a slide as it lies in its file. What the service serves at the address can be older, and has things in it
 * that are in no file; it is read only where there is none.
 */
export async function loadSlideText(chatId: number, path: string | undefined, address: string): Promise<string> {
  const written = (await takeFromHost(path)) ?? (await readSlideFile(chatId, path));
  if (written !== undefined) return written;
  const { data } = await sendThroughShell({ url: address, method: 'GET', headers: {}, responseType: 'arraybuffer' });
  return decode(data as ArrayBuffer);
}
