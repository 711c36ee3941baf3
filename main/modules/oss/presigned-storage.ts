import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { existsSync } from 'node:fs';
import { dirname, normalize } from 'node:path';
import { net } from 'electron';
import { FILE_META_FAILED, FILE_META_SUCCESS } from '#contract/bridge/file.ts';
import { DOMAIN_URL } from '#main/config/service.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { getStandardUserAgent } from '#main/utils/user-agent.ts';
import { logger } from '#main/utils/logger.ts';
import { messageOf } from '#main/utils/message-of.ts';
import { maskSignature, withoutQuery } from './mask-signature.ts';

/** One file of an upload; comes back with the outcome added. */
export interface PresignedFile {
  readonly file_path?: string;
  readonly success?: typeof FILE_META_SUCCESS | typeof FILE_META_FAILED;
  readonly cdn_url?: string;
  readonly upload_id?: string;
  readonly err_msg?: string;
}

interface PresignedAnswer {
  readonly upload_url?: string;
  readonly upload_id?: string;
}

export async function getPresignedUrl(): Promise<PresignedAnswer> {
  const address = `${DOMAIN_URL}/trelvo/api/v1/log/upload`;
  try {
    const response = await net.fetch(address, {
      method: 'POST',
      headers: {
        'User-Agent': getStandardUserAgent(),
        Origin: DOMAIN_URL,
        Referer: `${DOMAIN_URL}/`,
        'Content-Type': 'application/json',
      },
      body: JSON.stringify({ device_id: getUserInfo().deviceID }),
    });
    return (await response.json()) as PresignedAnswer;
  } catch (error) {
    logger.error(`[OSS] Failed to get presigned URL: ${address}, error: ${String(error)}`);
    throw error;
  }
}

/** Answers what the storage had against the file, if anything. */
async function putFile(path: string, address: string): Promise<string | undefined> {
  // No header of our own: the signature of the address covers them.
  const response = await net.fetch(address, { method: 'PUT', body: await readFile(path) });
  if (response.ok) return undefined;
  const status = `${response.status} ${response.statusText}`;
  const body = await response.text().catch(() => '(unable to read error body)');
  logger.error(`[OSS] Upload failed: ${status}`);
  logger.error(`[OSS] Error body: ${maskSignature(body, address)}`);
  return `Upload failed with status: ${status}`;
}

/** Sends one file to an address that the service presigns for it. Never fails: the outcome says what went wrong. */
export async function uploadToOSS(entry: PresignedFile): Promise<PresignedFile> {
  const failed = (reason: string): PresignedFile => ({ ...entry, success: FILE_META_FAILED, err_msg: reason });
  try {
    const { upload_url: address, upload_id } = await getPresignedUrl();
    const publicAddress = withoutQuery(address ?? '');
    logger.info(`[OSS] Presigned URL: ${publicAddress}`);
    logger.info(`[OSS] Upload ID: ${upload_id}`);
    if (!entry.file_path || !address) return failed('No file path or presigned url provided');
    if (!existsSync(entry.file_path)) return failed(`File not found: ${entry.file_path}`);
    const problem = await putFile(entry.file_path, address);
    if (problem) return failed(problem);
    logger.info(`[OSS] Upload successful: from ${entry.file_path} to ${publicAddress}`);
    return { ...entry, ...(upload_id && { upload_id }), cdn_url: publicAddress, success: FILE_META_SUCCESS };
  } catch (error) {
    logger.error(`[OSS] Upload error: ${String(error)}`);
    return failed(messageOf(error));
  }
}

export function uploadMultipleToOSS(entries: readonly PresignedFile[]): Promise<PresignedFile[]> {
  return Promise.all(entries.map(uploadToOSS));
}

export async function downloadFromOSS(address: string, filePath: string): Promise<true> {
  try {
    const response = await net.fetch(address);
    if (!response.ok) throw new Error(`HTTP error: ${response.status} ${response.statusText}`);
    const path = normalize(filePath);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, Buffer.from(await response.arrayBuffer()));
    logger.info(`[OSS] Download successful: from ${withoutQuery(address)} to ${path}`);
    return true;
  } catch (error) {
    logger.error(`[OSS] Download error: ${String(error)}`);
    throw error;
  }
}
