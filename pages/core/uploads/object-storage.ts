import type OSS from 'ali-oss';
import { requestUploadPolicy, type UploadPolicy } from './upload-policy.ts';

interface ObjectStorage {
  readonly client: OSS;
  readonly policy: UploadPolicy;
  /** By this machine's clock. */
  readonly expires: number;
}

/** Keys are renewed so long before their end. */
const RENEWAL_MARGIN = 6 * 60 * 1000;

const lifetimeOf = ({ serverTime, expiration }: UploadPolicy) => Date.parse(expiration) - Date.parse(serverTime);

const keysOf = ({ accessKeyId, accessKeySecret, securityToken, bucketName }: UploadPolicy) => ({
  accessKeyId,
  accessKeySecret,
  stsToken: securityToken,
  bucket: bucketName,
});

let open: ObjectStorage | undefined;

/** The storage with valid keys, shared by all uploads of the page. Its client is loaded with the first file. */
export async function openObjectStorage(): Promise<ObjectStorage> {
  if (open && Date.now() < open.expires) return open;
  const [{ default: Client }, policy] = await Promise.all([import('ali-oss'), requestUploadPolicy()]);
  const lifetime = lifetimeOf(policy);
  const client = new Client({
    ...keysOf(policy),
    endpoint: policy.endpoint,
    refreshSTSTokenInterval: lifetime - RENEWAL_MARGIN,
    refreshSTSToken: async () => keysOf(await requestUploadPolicy()),
  });
  open = { client, policy, expires: Date.now() + lifetime };
  return open;
}
