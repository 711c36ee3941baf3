import { t } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { UploadStatus } from '#pages/core/store/slices/upload-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { draftFiles } from './drafts.ts';

/** Drafts whose next file is still being written, once for each. */
const awaiting: string[] = [];

/** Until then a message would leave without the file. */
export async function awaitFile(draft: string, written: Promise<void>): Promise<void> {
  awaiting.push(draft);
  await written.finally(() => awaiting.splice(awaiting.indexOf(draft), 1));
}

/** A file without an address would be missing in the message. Tells the user what is to be done. */
export function areFilesReady(draft: string): boolean {
  const { uploadStatusInfo } = appStore.getState().upload;
  const states = draftFiles(draft).map(({ uuid }) => uploadStatusInfo[uuid]?.status);
  if (states.includes(UploadStatus.RETRY)) toast.error(t('file_not_uploaded'));
  else if (awaiting.includes(draft) || states.includes(UploadStatus.UPLOADING)) toast.info(t('wait_for_file_upload'));
  else return true;
  return false;
}
