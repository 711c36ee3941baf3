import { bytesFromBase64 } from '#pages/core/base64.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { urlUtils } from '#pages/base/addresses/url-utils.ts';
import { sha256Hex } from '#pages/base/sha256-hex.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { storageApi } from '#pages/core/api/storage.ts';
import { fetchFile, FileTooLarge, LARGEST_DOCUMENT } from '../fetch-file.ts';

/** One file of a task, wherever the task keeps it. */
export interface WorkspaceFile {
  readonly chatId: number;
  /** From the task's folder on. */
  readonly path: string;
  readonly name: string;
  /** Tells it from all others of the user. */
  readonly id: string;
  /** Where it lies on this machine, if it does. */
  readonly local?: { readonly folder: string; readonly path: string };
  /** Nothing for a file that is gone. */
  readonly read: () => Promise<Uint8Array<ArrayBuffer> | undefined>;
  /** Another one when the file may have changed; nothing where only reading can tell. */
  readonly readVersion: () => Promise<string | undefined>;
  /** Writes over the content that has this SHA-256, null for none. */
  readonly write: (content: string, expected: string | null) => Promise<WriteOutcome>;
}
export type WriteOutcome =
  | { readonly isWritten: true }
  | { readonly isWritten: false; readonly hasChanged: boolean; readonly reason: string };

/** Names a file of the service among those of this machine, whose paths begin otherwise. */
export const storedFolderId = (chatId: number): string => `chat:${chatId}`;

export function localFile(chatId: number, folder: string, path: string): WorkspaceFile {
  const place = `${folder}/${path}`;
  const readVersion = async () => {
    const { success, info } = await fileToolAPI.stat({ file_path: place });
    return success && 'size' in info ? `${Number(info.modified_at)} ${info.size}` : undefined;
  };
  return {
    chatId,
    path,
    name: baseName(path),
    id: place,
    local: { folder, path: place },
    readVersion,
    read: async () => ((await readVersion()) === undefined ? undefined : readLocal(place)),
    write: async (content, expected) => {
      const answer = await fileToolAPI.write({ file_path: place, content, expected_sha256: expected });
      if (answer.success) return { isWritten: true };
      return { isWritten: false, hasChanged: answer.has_changed ?? false, reason: answer.error ?? '' };
    },
  };
}

async function readLocal(path: string): Promise<Uint8Array<ArrayBuffer>> {
  // The page server of the developers knows no such addresses.
  if (desktopPlatform.isDev) {
    const answer = await fileToolAPI.read({ file_path: path, encoding: 'base64' });
    if (!answer.success) throw new Error(answer.error);
    return bytesFromBase64(answer.content);
  }
  const served = await fileToolAPI.serve({ file_path: path });
  if (!served.success) throw new Error(served.error);
  try {
    const content = await fetchFile(served.url, { most: LARGEST_DOCUMENT });
    return new Uint8Array(await content.arrayBuffer());
  } finally {
    void fileToolAPI.stopServing(served.url);
  }
}

export function storedFile(chatId: number, path: string): WorkspaceFile {
  const read = async () => {
    const { error, rawContent } = await storageApi.getStorageFile({ chat_id: chatId, file_path: path });
    if (error) throw new Error(error);
    if (rawContent.byteLength > LARGEST_DOCUMENT) throw new FileTooLarge();
    return new Uint8Array(rawContent);
  };
  return {
    chatId,
    path,
    name: baseName(path),
    id: `${storedFolderId(chatId)}/${path}`,
    read,
    readVersion: async () => undefined,
    write: async (content, expected) => {
      // The service takes whatever comes: it is asked just before.
      if ((await sha256Hex(await read())) !== expected)
        return { isWritten: false, hasChanged: true, reason: 'The file has changed' };
      const files = [{ path, name: baseName(path), content }];
      const answer = await storageApi.putTextFilesByJson({ chat_id: chatId, files }, { showToast: false });
      if (isAccepted(answer)) return { isWritten: true };
      return { isWritten: false, hasChanged: false, reason: answer.base_resp?.status_msg ?? '' };
    },
  };
}

/** An address for the viewers, another one each time; the returned function gives it back. */
export async function addressOf({ chatId, path, local }: WorkspaceFile): Promise<{ url: string; release: () => void }> {
  if (!local) {
    const address = storedFileUrl(chatId, path, { isAbsolute: true, hasWatermark: true });
    // What the browser has kept may be old.
    return { url: urlUtils.appendQuery({ opened_at: Date.now() }, address), release: () => {} };
  }
  if (desktopPlatform.isDev) {
    const url = URL.createObjectURL(new Blob([await readLocal(local.path)]));
    return { url, release: () => URL.revokeObjectURL(url) };
  }
  const served = await fileToolAPI.serve({ file_path: local.path });
  if (!served.success) throw new Error(served.error);
  return { url: served.url, release: () => void fileToolAPI.stopServing(served.url) };
}
