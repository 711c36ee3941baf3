import { createWriteStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import { normalize } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { isDeepStrictEqual } from 'node:util';
import type OSS from 'ali-oss';
import { FILE_META_FAILED, FILE_META_SUCCESS, type TransferFileMeta } from '#contract/bridge/file.ts';
import { messageOf } from '#main/utils/message-of.ts';

interface OSSConfig {
  readonly endpoint: string;
  readonly accessKeyId: string;
  readonly accessKeySecret: string;
  readonly bucket: string;
  readonly region: string;
}

const MULTIPART_THRESHOLD = 100 * 1024 * 1024;
const MULTIPART = { parallel: 4, partSize: 1024 * 1024 };
/** For a whole file below the threshold, which a slow line takes long to send. */
const PUT_TIMEOUT = 30 * 60 * 1000;
const SILENCE_TIMEOUT = 120_000;

export function getOSSConfig(): OSSConfig | undefined {
  const { OSS_ENDPOINT, OSS_ACCESS_KEY_ID, OSS_ACCESS_KEY_SECRET, OSS_BUCKET, OSS_REGION } = process.env;
  if (OSS_ENDPOINT && OSS_ACCESS_KEY_ID && OSS_ACCESS_KEY_SECRET && OSS_BUCKET && OSS_REGION) {
    return {
      endpoint: OSS_ENDPOINT,
      accessKeyId: OSS_ACCESS_KEY_ID,
      accessKeySecret: OSS_ACCESS_KEY_SECRET,
      bucket: OSS_BUCKET,
      region: OSS_REGION,
    };
  }
  console.error('[OSS] Configuration missing in environment variables');
  return undefined;
}

export const isOSSConfigured = () => getOSSConfig() !== undefined;

let cached: { readonly config: OSSConfig; readonly client: OSS } | undefined;

async function getOSSClient(): Promise<OSS> {
  const config = getOSSConfig();
  if (!config) throw new Error('OSS configuration is missing in environment variables');
  if (cached && isDeepStrictEqual(cached.config, config)) return cached.client;
  const { default: Client } = await import('ali-oss');
  const client = new Client({ ...config, internal: true });
  cached = { config, client };
  console.log('[OSS] Client initialized with bucket:', config.bucket);
  return client;
}

export async function sendInParts(path: string, key: string): Promise<unknown> {
  const client = await getOSSClient();
  return client.multipartUpload(key, normalize(path), MULTIPART);
}

async function sendFile(path: string, key: string): Promise<unknown> {
  const { size } = await stat(path);
  if (size >= MULTIPART_THRESHOLD) {
    console.log('[OSS] Using multipart upload');
    return sendInParts(path, key);
  }
  const client = await getOSSClient();
  return client.put(key, normalize(path), { timeout: PUT_TIMEOUT });
}

/** Stores one local file under the key that the entry names. Never fails: the answered entry says what went wrong. */
export async function uploadToOSS<Entry extends TransferFileMeta>(entry: Entry): Promise<Entry> {
  const { file_path: path, cdn_url: key } = entry;
  try {
    await getOSSClient();
    if (!path || !key) throw new Error('No file path or cdn url provided');
    const result = await sendFile(path, key);
    if (!result) throw new Error(`Upload failed - no result returned file_path: ${path}`);
    console.log(`[OSS] Upload successful: from ${path} to ${key}`);
    return { ...entry, success: FILE_META_SUCCESS };
  } catch (error) {
    const err_msg = messageOf(error);
    // Not the whole error: the client puts its request into it, signature included.
    console.error(`[OSS] Upload error: ${err_msg}`);
    return { ...entry, success: FILE_META_FAILED, err_msg };
  }
}

export async function uploadMultipleToOSS<Entry extends TransferFileMeta>(entries: readonly Entry[]): Promise<Entry[]> {
  console.log(`[OSS] Batch uploading ${entries.length} file(s)`);
  const rows = await Promise.all(entries.map(uploadToOSS));
  const succeeded = rows.filter(({ success }) => success === FILE_META_SUCCESS).length;
  console.log(`[OSS] Batch upload completed: ${succeeded}/${rows.length} succeeded`);
  return rows;
}

/** Writes the object with this key into a file. */
export async function downloadFromOSS(key: string, target: string): Promise<boolean> {
  console.log('[OSS] Downloading from:', key);
  const client = await getOSSClient();
  const { stream, res } = (await client.getStream(key)) as { stream?: IncomingMessage; res?: { status: number } };
  if (!stream || !res) throw new Error('Download failed - no content returned from OSS');
  stream.setTimeout(SILENCE_TIMEOUT, () => stream.destroy(new Error('The object storage sends nothing more')));
  await pipeline(stream, createWriteStream(normalize(target)));
  return res.status === 200;
}
