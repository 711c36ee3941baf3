import { AttachmentType, type MessageAttachment } from '#contract/records/message.ts';
import { moveFileToDirectory } from '#pages/core/files/workspace-files.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { uploadActions, type UploadFileInfo, type UploadState } from '#pages/core/store/slices/upload-slice.ts';

/** Brings the composer's files to where the agent will work. Each record comes back with the file's present place. */
export async function settleFiles(
  files: readonly UploadFileInfo[],
  folder: string | undefined,
): Promise<UploadFileInfo[]> {
  const settled: UploadFileInfo[] = [];
  // One after the other: of two files with one name, the second must find the first.
  for (const file of files) settled.push({ ...file, localPath: await settleFile(file, folder) });
  return settled;
}

async function settleFile(info: UploadFileInfo, folder: string | undefined): Promise<string | undefined> {
  const { localPath, isTempFile } = info;
  if (!localPath) return pathOfDroppedFile(info);
  const movedPath = isTempFile && folder ? await moveFileToDirectory(localPath, folder) : null;
  return movedPath ?? localPath;
}

function pathOfDroppedFile({ realFile, file }: UploadFileInfo): string | undefined {
  const answer = desktopAPI.getPathForFile(realFile ?? file);
  if (answer.success) return answer.path;
  console.error('[useSendMessage] getPathForFile error:', answer.error);
  return undefined;
}

export const toAttachment = ({ fileName, ossPath, localPath }: UploadFileInfo): MessageAttachment => ({
  file: { file_name: fileName, file_url: ossPath },
  desktop_path: localPath,
  attachment_type: AttachmentType.Image,
});

/** Takes files out of the composer; what the user has attached since stays. */
export function removeFromComposer(files: readonly UploadFileInfo[]): void {
  for (const { uuid } of files) appStore.dispatch(uploadActions.removeFile(uuid));
}

export function returnToComposer(files: readonly UploadFileInfo[], states: UploadState['uploadStatusInfo']): void {
  for (const file of files) {
    appStore.dispatch(uploadActions.addFile(file));
    const status = states[file.uuid]?.status;
    if (status) appStore.dispatch(uploadActions.updateStatus({ uuid: file.uuid, status }));
  }
}
