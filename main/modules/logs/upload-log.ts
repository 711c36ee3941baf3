import { existsSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { FILE_META_SUCCESS } from '#contract/bridge/file.ts';
import type { UploadLogAnswer } from '#contract/bridge/system.ts';
import { uploadToOSS } from '#main/modules/oss/presigned-storage.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { getLogFolder } from './log-folder.ts';
import { findRecentLogs, nameArchive, packLogs } from './pack-logs.ts';

function getUploaderId(now: number) {
  const { realUserID, userID } = getUserInfo();
  return realUserID || userID || `anonymous_${now}`;
}

async function deleteArchive(path: string) {
  try {
    await rm(path);
    logger.info(`[UploadLog] Deleted local zip file: ${path}`);
  } catch (error) {
    logger.warn(`[UploadLog] Failed to delete local zip file: ${String(error)}`);
  }
}

/** Hands the logs of the last two days to support. Never fails: the answer says what went wrong. */
export async function uploadLog(): Promise<UploadLogAnswer> {
  logger.info('[UploadLog] Starting log upload...');
  try {
    const folder = getLogFolder();
    if (!folder || !existsSync(folder)) return failure('Log directory not found');
    const now = Date.now();
    const files = await findRecentLogs(folder, now);
    if (files.length === 0) return failure('No log files found in the last 2 days');

    const name = nameArchive(files, now);
    const archivePath = join(folder, name);
    logger.info(`[UploadLog] Creating zip file: ${name} with ${files.length} log files`);
    logger.info(`[UploadLog] Zip file created: ${await packLogs(files, archivePath)} bytes`);
    logger.info(`[UploadLog] Uploading to OSS: ${archivePath}`);
    const outcome = await uploadToOSS({ file_path: archivePath });
    await deleteArchive(archivePath);

    if (outcome.success !== FILE_META_SUCCESS) {
      logger.error(`[UploadLog] Upload failed: ${outcome.err_msg}`);
      return failure(outcome.err_msg || 'Upload failed');
    }
    const path = `${getUploaderId(now)}/${name}`;
    logger.info(`[UploadLog] Upload successful: ${path}`);
    return { success: true, path, uploadId: outcome.upload_id ?? '' };
  } catch (error) {
    logger.error(`[UploadLog] Error: ${String(error)}`);
    return failure(error);
  }
}
