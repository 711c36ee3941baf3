import type { UserServiceAnswer } from '#contract/records/envelope.ts';
import { apiClient } from '../api/client.ts';

/** Temporary keys for the object storage, and the folder into which they may write. */
export interface UploadPolicy {
  readonly serverTime: string;
  readonly expiration: string;
  readonly endpoint: string;
  readonly accessKeyId: string;
  readonly accessKeySecret: string;
  readonly securityToken: string;
  readonly bucketName: string;
  readonly dir: string;
}

export async function requestUploadPolicy(): Promise<UploadPolicy> {
  return (await apiClient.get<UserServiceAnswer<UploadPolicy>>('/v1/api/files/request_policy')).data.data;
}

export interface StoredFile {
  readonly fileID: string | number;
  readonly ossPath: string;
}

interface StoredFileReport extends Pick<UploadPolicy, 'dir' | 'endpoint' | 'bucketName'> {
  readonly fileName: string;
  readonly originFileName: string;
  readonly size: string;
  readonly mimeType: string;
  readonly fileMd5: string;
}

/** Tells the service of a file that lies in the storage; only then it has an identity and an address. */
export async function confirmStoredFile(report: StoredFileReport): Promise<Partial<StoredFile> | undefined> {
  return (await apiClient.post<UserServiceAnswer<Partial<StoredFile>>>('/v1/api/files/policy_callback', report)).data
    .data;
}
