import { appStore } from '../store/app-store.ts';
import { uploadActions, type UploadFileInfo } from '../store/slices/upload-slice.ts';
import { dropKeptFile, keepFile, readKeptFile } from './kept-files.ts';
import type { StoredFile } from './upload-policy.ts';

/** Lists a file with its draft, and uploads it. The chat is for analytics only. */
export async function startUpload(fileInfo: UploadFileInfo, selectedChatID = ''): Promise<StoredFile | undefined> {
  const { dispatch } = appStore;
  const { uuid, file } = fileInfo;
  dispatch(uploadActions.addFile(fileInfo));
  // Most files of this client stay where they are, and a page starts without what sends them.
  const [{ uploadFileToStorage }] = await Promise.all([
    import('./upload-file-to-storage.ts'),
    file && keepFile(uuid, file),
  ]);
  const stored = await uploadFileToStorage({ fileInfo, selectedChatID, dispatch });
  if (stored) void dropKeptFile(uuid);
  return stored;
}

/** Begins an upload anew that ended with its page. A file that nobody has any more leaves its draft. */
export async function resumeUpload(fileInfo: UploadFileInfo): Promise<void> {
  const { uuid } = fileInfo;
  appStore.dispatch(uploadActions.addFile(fileInfo));
  const file = await readKeptFile(uuid);
  const listed = appStore.getState().upload.files.find((other) => other.uuid === uuid);
  if (listed && file) await startUpload({ ...listed, file });
  else appStore.dispatch(uploadActions.removeFile(uuid));
}
