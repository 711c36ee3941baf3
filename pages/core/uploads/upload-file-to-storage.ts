import type OSS from 'ali-oss';
import { t } from '#pages/base/translate.ts';
import { trackEvent } from '../analytics/analytics.ts';
import { uploadActions, type UploadFileInfo, UploadStatus } from '../store/slices/upload-slice.ts';
import { toast } from '../toast.ts';
import { fileDigest } from './file-digest.ts';
import { openObjectStorage } from './object-storage.ts';
import { confirmStoredFile, type StoredFile } from './upload-policy.ts';

/** What becomes of a file is told in actions of the `upload` slice. */
type UploadReport = ReturnType<(typeof uploadActions)['updateProgress' | 'updateFileInfo' | 'updateStatus']>;

interface UploadRequest {
  readonly fileInfo: UploadFileInfo;
  /** The chat that the file is for, in analytics only; empty for a new one. */
  readonly selectedChatID: string;
  /** The store's, or the caller's own. */
  readonly dispatch: (report: UploadReport) => unknown;
}

const KB = 1024;
const MB = 1024 * KB;
/** Files below this size go in one request. */
const MULTIPART_SIZE = MB;
const PARTS: readonly [belowSize: number, options: { parallel: number; partSize: number }][] = [
  [5 * MB, { parallel: 3, partSize: 512 * KB }],
  [20 * MB, { parallel: 4, partSize: MB }],
  [100 * MB, { parallel: 5, partSize: 2 * MB }],
  [Infinity, { parallel: 6, partSize: 5 * MB }],
];

/** Stores a file and answers its identity; nothing when it failed, of which the user has been told. */
export async function uploadFileToStorage(request: UploadRequest): Promise<StoredFile | undefined> {
  const { fileInfo, dispatch } = request;
  const { uuid, file } = fileInfo;
  if (!file) return undefined;
  const start = Date.now();
  try {
    const stored = await store(request, file, start);
    dispatch(uploadActions.updateFileInfo({ uuid, ...stored }));
    dispatch(uploadActions.updateStatus({ uuid, status: UploadStatus.DONE }));
    return stored;
  } catch (error) {
    const { message, code, stack } = error as Error & { code?: string };
    const { fileName, fileSize, fileType } = fileInfo;
    console.error('[Upload Error]', { fileName, fileSize, fileType, error: message, code, stack });
    report(request, start, { status: 2, reason: message || '未知原因', statusCode: code ?? '未知状态码' });
    dispatch(uploadActions.updateStatus({ uuid, status: UploadStatus.RETRY }));
    toast.error(t('toast_upload_fail'));
    return undefined;
  }
}

async function store(request: UploadRequest, file: File, start: number): Promise<StoredFile> {
  const { client, policy } = await openObjectStorage();
  const { dir, endpoint, bucketName } = policy;
  const fileName = `${request.fileInfo.uuid}.${request.fileInfo.fileType}`;
  const [fileMd5, response] = await Promise.all([
    fileDigest(file),
    transfer(request, file, client, `${dir}/${fileName}`),
  ]);
  report(request, start, { status: 1, statusCode: response.status, zip_file_size: response.size });
  const stored = await confirmStoredFile({
    fileName,
    originFileName: file.name,
    dir,
    endpoint,
    bucketName,
    size: String(file.size),
    mimeType: file.type,
    fileMd5,
  });
  if (!stored?.fileID || !stored.ossPath) throw new Error('The service gave the file no address');
  return { fileID: stored.fileID, ossPath: stored.ossPath };
}

interface StorageResponse {
  readonly status?: number;
  readonly size?: number;
}

async function transfer(
  { fileInfo, dispatch }: UploadRequest,
  file: File,
  client: OSS,
  key: string,
): Promise<StorageResponse> {
  const size = fileInfo.fileSize || file.size;
  const headers = { 'Content-Disposition': `attachment;filename=${encodeURIComponent(fileInfo.fileName)};` };
  const progress = (share: number) =>
    void dispatch(uploadActions.updateProgress({ uuid: fileInfo.uuid, progress: share }));

  if (size >= MULTIPART_SIZE) {
    const parts = PARTS.find(([belowSize]) => size < belowSize)?.[1];
    return (await client.multipartUpload(key, file, { ...parts, headers, progress })).res;
  }
  const { res } = await client.put(key, file, { headers });
  progress(1);
  return res;
}

function report({ fileInfo, selectedChatID }: UploadRequest, start: number, outcome: object): void {
  void trackEvent({
    id: 'file_upload',
    chat_id: selectedChatID,
    file_size: fileInfo.fileSize,
    file_type: fileInfo.fileType,
    upload_type: fileInfo.uploadType,
    response_time: Date.now() - start,
    is_retry: 2,
    page: selectedChatID ? 'chat_page' : 'home_page',
    ...outcome,
  });
}
