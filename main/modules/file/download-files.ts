import { dirname } from 'node:path';
import {
  FILE_META_FAILED,
  FILE_META_SUCCESS,
  type FileDownloadParams,
  type TransferFileMeta,
} from '#contract/bridge/file.ts';
import { withoutQuery } from '#main/modules/oss/mask-signature.ts';
import { messageOf } from '#main/utils/message-of.ts';
import { rm } from '#main/utils/user-files.ts';
import { getDownloadTarget, getPlaceToWrite } from './download-target.ts';
import { type Fetch, fetchFile } from './fetch-file.ts';
import { ensureDir, writeBeside } from './replace-file.ts';
import { replaceFolders } from './replace-folders.ts';
import { unzipFile } from './unzip-file.ts';

/** What the system gives to transfers. */
export interface TransferSystem {
  readonly fetch: Fetch;
  readonly downloadsFolder: string;
}

async function downloadSingleFile(entry: TransferFileMeta, folder: string, fetch: Fetch): Promise<TransferFileMeta> {
  const { file_path, cdn_url } = entry;
  if (!cdn_url) {
    console.error('[FileModule] Missing cdn_url');
    return { file_path: '', cdn_url: '', success: FILE_META_FAILED, err_msg: 'Missing cdn_url' };
  }
  const source = withoutQuery(cdn_url);
  try {
    const target = await getDownloadTarget(entry, folder);
    console.log(`[FileModule] Downloading from: ${source} to: ${target}`);
    await ensureDir(dirname(target));
    await writeBeside(await getPlaceToWrite(entry, target), (temporary) => fetchFile(cdn_url, temporary, fetch));
    console.log(`[FileModule] File downloaded successfully: ${target}`);
    return { file_path: target, cdn_url, success: FILE_META_SUCCESS };
  } catch (error) {
    const err_msg = messageOf(error);
    console.error(`[FileModule] Download error for ${source}: ${err_msg}`);
    return { file_path, cdn_url, success: FILE_META_FAILED, err_msg };
  }
}

async function downloadAndUnzipFile(entry: TransferFileMeta, folder: string, fetch: Fetch): Promise<TransferFileMeta> {
  const row = await downloadSingleFile(entry, folder, fetch);
  if (entry.auto_extract !== true || !row.success) return row;
  try {
    const extracted = await unzipFile(row.file_path);
    console.log(`[FileModule] delete source file: ${row.file_path}`);
    await rm(row.file_path);
    return { ...row, file_path: extracted };
  } catch (error) {
    const err_msg = (error instanceof Error && error.message) || 'Unknown unzip file error';
    return { ...row, success: FILE_META_FAILED, err_msg };
  }
}

/** Fetches files at the same time. Each row of the answer says what became of its file. */
export async function downloadFileCommand(
  { files, workspace_dir, clear_dirs = [] }: FileDownloadParams,
  { fetch, downloadsFolder }: TransferSystem,
): Promise<{ files: TransferFileMeta[] }> {
  if (!files?.length) {
    console.warn('[FileModule] No files to download');
    return { files: [] };
  }
  const startTime = Date.now();
  console.log(`[FileModule] Downloading ${files.length} file(s)`);
  console.log('[FileModule] Workspace dir:', workspace_dir || 'not provided');
  const folder = workspace_dir || downloadsFolder;
  const rows = clear_dirs.length
    ? await replaceFolders(files, clear_dirs, folder, fetch)
    : await Promise.all(files.map((entry) => downloadAndUnzipFile(entry, folder, fetch)));
  const succeeded = rows.filter(({ success }) => success).length;
  const counts = `total: ${rows.length}, success: ${succeeded}, failed: ${rows.length - succeeded}`;
  console.log(`[FileModule] All files downloaded end, ${counts}, duration: ${Date.now() - startTime}ms`);
  return { files: rows };
}
