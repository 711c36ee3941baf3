import { useMemo } from 'react';
import { t } from '#pages/base/translate.ts';
import { openLogin } from '../sign-in/open-login.ts';
import { hasToken } from '../sign-in/token-storage.ts';
import { appStore } from '../store/app-store.ts';
import { uploadActions, type UploadFileInfo, UploadStatus } from '../store/slices/upload-slice.ts';
import type { AppState } from '../store/state.ts';
import { toast } from '../toast.ts';
import { startUpload } from './start-upload.ts';
import { createUploadFileInfo, type UploadType } from './upload-file-info.ts';

const MAX_FILES = 10;
const MB = 1024 * 1024;
const DEFAULT_MAX_SIZE_MB = 100;

/** The gate through which every file comes into a draft. */
export const useUploadPreCheck = (draft: string) => useMemo(() => createUploadPreCheck(draft), [draft]);

function createUploadPreCheck(draft: string) {
  const toFileInfo = (file: File, uploadType: UploadType) => ({ ...createUploadFileInfo(file, uploadType), draft });
  const mayAttach = (file: File, fileList: readonly File[]) => {
    const attached = appStore.getState().upload.files.filter((other) => other.draft === draft);
    return mayJoin(attached, appStore.getState(), file, fileList);
  };

  /** Adds a file, one of those picked together, and uploads it. Answers whether it was taken. */
  const onBeforeUpload = async (file: File, fileList: readonly File[], uploadType: UploadType = 'click') => {
    if (!(await canBeRead(file)) || !mayAttach(file, fileList)) return false;
    await startUpload(toFileInfo(file, uploadType));
    return true;
  };

  /** Adds a file of this machine as it lies there; the agent finds it by its path. */
  const attachFile = async (file: File, fileList: readonly File[], uploadType: UploadType = 'click') => {
    const fileInfo = toFileInfo(file, uploadType);
    // A picture from the clipboard or out of another page lies nowhere.
    if (!fileInfo.localPath) return onBeforeUpload(file, fileList, uploadType);
    if (!(await canBeRead(file)) || !mayAttach(file, fileList)) return false;
    appStore.dispatch(uploadActions.addFile(fileInfo));
    appStore.dispatch(uploadActions.updateStatus({ uuid: fileInfo.uuid, status: UploadStatus.DONE }));
    return true;
  };

  const retryUpload = (fileInfo: UploadFileInfo, chatId: number | null) => startUpload(fileInfo, String(chatId || ''));
  const pureUpload = (file: File, uploadType: UploadType = 'click') => startUpload(toFileInfo(file, uploadType));

  return { onBeforeUpload, attachFile, retryUpload, pureUpload };
}

/** A folder looks like a file until somebody reads it. The user hears why it can't join the message. */
async function canBeRead(file: File): Promise<boolean> {
  try {
    await file.slice(0, 1).arrayBuffer();
    return true;
  } catch {
    toast.error(t('toast_upload_folder', file.name));
    return false;
  }
}

/** Tells the user why, if not. */
function mayJoin(
  attached: readonly UploadFileInfo[],
  { global }: AppState,
  file: File,
  fileList: readonly File[],
): boolean {
  const { max_upload_file_size: maxSize = DEFAULT_MAX_SIZE_MB, file_accept_types: types } = global.agentConfig ?? {};
  // The files of one pick come one by one, but stand or fall together: those before this one are attached already.
  const others = attached.filter((other) => !other.file || !fileList.includes(other.file));
  const size = attached.reduce((sum, { fileSize = 0 }) => sum + fileSize, file.size);
  const extension = `.${file.name.slice(file.name.lastIndexOf('.') + 1)}`.toLowerCase();

  if (others.length + fileList.length > MAX_FILES) toast.error(t('toast_upload_max_10'));
  else if (!hasToken()) openLogin();
  else if (size > maxSize * MB) toast.error(t('toast_upload_file_size_limit', `${maxSize}MB`));
  else if (types && !types.some((type) => type.toLowerCase() === extension)) {
    toast.error(t('toast_upload_file_type_not_supported'));
  } else return true;
  return false;
}
