import { getFileTypeByMime } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { agentOperation, uidQuery } from './agent-operation.ts';
import { askForFile } from './ask-for-file.ts';
import { RequestError } from './request-error.ts';

type OneChat = { chat_id: number };

export const PackageTaskStatus = { Running: 0, Success: 1, Failed: 2 } as const;
export type PackageTaskStatus = (typeof PackageTaskStatus)[keyof typeof PackageTaskStatus];

export interface StorageEntry {
  path: string;
  type: number;
  size?: number;
}

export interface StorageFile {
  /** Text, or the bytes of a kind that is not text. */
  readonly content: string | ArrayBuffer;
  readonly isText: boolean;
  readonly rawContent: ArrayBuffer;
  readonly contentType?: string;
  /** Why the file could not be read. */
  readonly error?: string;
  /** Whether the service gave no answer: then the file can be there all the same. */
  readonly isOutOfReach?: boolean;
}

const BINARY_TYPES: readonly FileType[] = [FileType.IMAGE, FileType.VIDEO, FileType.MUSIC, FileType.PPT, FileType.PDF];

/** The files that the service keeps for a chat. */
export const storageApi = {
  putTextFilesByJson: agentOperation<OneChat & { files: { path: string; name?: string; content: string }[] }>(
    'storage/put_text_files_by_json',
  ),
  getStorageFile,
  listStorageFiles: agentOperation<OneChat & { path: string }, { files: StorageEntry[] }>('storage/list_files', {
    takesUid: true,
    showToast: false,
  }),
  searchStorageFile: agentOperation<OneChat & { keyword: string }, { files: StorageEntry[] }>('storage/search_file'),
  /** An empty path stands for the whole workspace. */
  asyncPackageFiles: agentOperation<OneChat & { file_paths: string[]; need_watermark?: boolean }, { task_id: string }>(
    'storage/async_package_files',
    { takesUid: true },
  ),
  /** Ask again until the status is no longer `Running`. */
  getPackageFilesResult: agentOperation<
    { task_id: string },
    { status: PackageTaskStatus; download_url: string; error_message: string }
  >('storage/get_package_files_result', { takesUid: true }),
};

/** Nothing came, or a gateway answered. A 503 is reported by a record, which is no `Error`. */
const isOutage = (failure: unknown) =>
  failure instanceof RequestError
    ? [undefined, 502, 504].includes(failure.response?.status)
    : !(failure instanceof Error);

/** Never fails: the record says what went wrong. */
async function getStorageFile(request: OneChat & { file_path: string }): Promise<StorageFile> {
  try {
    const path = `/trelvo/api/v1/storage/get_file${uidQuery()}`;
    const { content: rawContent, contentType } = await askForFile(path, request, { showToast: false });
    const isText = !BINARY_TYPES.includes(getFileTypeByMime(contentType));
    const content = isText ? new TextDecoder().decode(rawContent) : rawContent;
    return { content, isText, rawContent, contentType };
  } catch (error) {
    console.error('Failed to fetch file:', error);
    const reason = error instanceof Error ? error.message : 'Unknown error';
    return { content: '', isText: true, rawContent: new ArrayBuffer(0), error: reason, isOutOfReach: isOutage(error) };
  }
}
