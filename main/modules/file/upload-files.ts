import type { TransferFileMeta } from '#contract/bridge/file.ts';
import { uploadMultipleToOSS } from '#main/modules/oss/object-storage.ts';

/** Stores files under the keys that the caller chose. */
export async function uploadFileCommand({
  files,
}: {
  files: TransferFileMeta[];
}): Promise<{ files: TransferFileMeta[] }> {
  if (!files?.length) {
    console.warn('[FileModule] No files to upload');
    return { files: [] };
  }
  console.log(`[FileModule] Uploading ${files.length} file(s) to OSS`);
  const rows = await uploadMultipleToOSS(files);
  console.log('[FileModule] All files upload completed');
  return { files: rows };
}
