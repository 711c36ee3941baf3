import { AttachmentType, type MessageAttachment } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { moveFileToDirectory } from '#pages/core/files/workspace-files.ts';
import type { UploadFileInfo } from '#pages/core/store/slices/upload-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { readKeptFile } from '#pages/core/uploads/kept-files.ts';
import { startUpload } from '#pages/core/uploads/start-upload.ts';
import { findGoneFiles } from '../drafts/gone-files.ts';

/**
 * Brings a draft's files to where the agent will work. Each record comes back with the file's present place. Nothing when
 * one is no longer there, of which the user has been told.
 */
export async function settleFiles(
  files: readonly UploadFileInfo[],
  folder: string | undefined,
): Promise<UploadFileInfo[] | undefined> {
  const gone = await findGoneFiles(files);
  if (gone.length > 0) {
    toast.error(t('attached_files_gone', gone.map(({ fileName }) => fileName).join(', ')));
    return undefined;
  }
  const settled: UploadFileInfo[] = [];
  // One after the other: of two files with one name, the second must find the first.
  for (const file of files) settled.push({ ...file, localPath: await settleFile(file, folder) });
  return settled;
}

async function settleFile({ localPath, isTempFile }: UploadFileInfo, folder: string | undefined) {
  const movedPath = localPath && isTempFile && folder ? await moveFileToDirectory(localPath, folder) : null;
  return movedPath ?? localPath;
}

/**
 * Brings a draft's files to the service, where no path of this machine can be read. Nothing when one stays here, of which
 * the user has been told.
 */
export async function uploadFiles(files: readonly UploadFileInfo[]): Promise<UploadFileInfo[] | undefined> {
  const uploaded = await Promise.all(files.map(async (file) => (file.ossPath ? file : uploadFile(file))));
  const known = uploaded.filter((file) => file !== undefined);
  return known.length === files.length ? known.map((file) => ({ ...file, localPath: undefined })) : undefined;
}

/** Most have been uploaded as they joined the draft, but it can be written to before the task is known. */
async function uploadFile(fileInfo: UploadFileInfo): Promise<UploadFileInfo | undefined> {
  const file = fileInfo.file ?? (await readKeptFile(fileInfo.uuid));
  if (!file) {
    // After a reload only its path on this machine is left.
    toast.error(t('file_not_uploaded'));
    return undefined;
  }
  const stored = await startUpload({ ...fileInfo, file }, fileInfo.draft);
  return stored && { ...fileInfo, ossPath: stored.ossPath };
}

export const toAttachment = ({ fileName, ossPath, localPath }: UploadFileInfo): MessageAttachment => ({
  file: { file_name: fileName, file_url: ossPath },
  desktop_path: localPath,
  attachment_type: AttachmentType.Image,
});
