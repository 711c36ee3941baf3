import { AttachmentType, type MessageAttachment } from '#contract/records/message.ts';
import { moveFileToDirectory } from '#pages/core/files/workspace-files.ts';
import type { UploadFileInfo } from '#pages/core/store/slices/upload-slice.ts';

/** Brings a draft's files to where the agent will work. Each record comes back with the file's present place. */
export async function settleFiles(
  files: readonly UploadFileInfo[],
  folder: string | undefined,
): Promise<UploadFileInfo[]> {
  const settled: UploadFileInfo[] = [];
  // One after the other: of two files with one name, the second must find the first.
  for (const file of files) settled.push({ ...file, localPath: await settleFile(file, folder) });
  return settled;
}

async function settleFile({ localPath, isTempFile }: UploadFileInfo, folder: string | undefined) {
  const movedPath = localPath && isTempFile && folder ? await moveFileToDirectory(localPath, folder) : null;
  return movedPath ?? localPath;
}

export const toAttachment = ({ fileName, ossPath, localPath }: UploadFileInfo): MessageAttachment => ({
  file: { file_name: fileName, file_url: ossPath },
  desktop_path: localPath,
  attachment_type: AttachmentType.Image,
});
