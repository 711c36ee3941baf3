import type { UploadFileInfo } from '../store/slices/upload-slice.ts';

/** How a file came to the page; for analytics. */
export type UploadType = 'click' | 'paste' | 'drag';

/** A file that the page itself has written to the disk. */
interface WrittenFile extends File {
  readonly localPath: string;
}

export const asWrittenFile = (file: File, localPath: string): File => Object.assign(file, { localPath });
const isWrittenFile = (file: File): file is WrittenFile => 'localPath' in file;

/** The path of a file on this machine; empty for what exists in the page only, such as a pasted picture. */
function localPathOf(file: File): string {
  if (isWrittenFile(file)) return file.localPath;
  const answer = desktopAPI.getPathForFile(file);
  return answer.success ? answer.path : '';
}

export const createUploadFileInfo = (file: File, uploadType: UploadType): UploadFileInfo => ({
  uuid: crypto.randomUUID(),
  fileName: file.name,
  file,
  fileSize: file.size,
  fileType: file.name.slice(file.name.lastIndexOf('.') + 1).toLowerCase(),
  uploadType,
  height: 0,
  width: 0,
  localPath: localPathOf(file),
  isTempFile: isWrittenFile(file),
});
