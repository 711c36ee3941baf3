import { createHmac, randomBytes } from 'node:crypto';
import type { ReceivedRequest } from '../server/request.ts';

interface AccessKey {
  readonly secret: string;
  /** Temporary keys come with a token and end. */
  readonly token?: string;
  readonly expires?: number;
}

export const BUCKET = 'development';
const random = () => randomBytes(12).toString('hex');

/** Keys of the object storage: a lasting one for the shell, temporary ones for pages. */
export class AccessKeys {
  readonly shell = { id: 'development-shell', secret: random() };
  readonly #keys = new Map<string, AccessKey>([[this.shell.id, this.shell]]);
  readonly #presigned = new Map<string, string>();

  issue(lifetime: number): { id: string; secret: string; token: string; expires: number } {
    const key = { secret: random(), token: random(), expires: Date.now() + lifetime };
    const id = `STS.${random()}`;
    this.#keys.set(id, key);
    return { id, ...key };
  }

  /** A signature for one upload under this name. */
  presign(name: string): string {
    const signature = random();
    this.#presigned.set(signature, name);
    return signature;
  }

  /** Why a request may not change anything; nothing when it may. */
  findFault(request: ReceivedRequest): string | undefined {
    const presigned = request.query.get('signature') ?? '';
    if (request.method === 'PUT' && this.#presigned.get(presigned) === request.path.slice(1)) {
      this.#presigned.delete(presigned);
      return undefined;
    }
    const [, id = '', signature = ''] = /^OSS ([^:]+):(.+)$/.exec(request.headers.authorization ?? '') ?? [];
    const key = this.#keys.get(id);
    if (!key) return 'InvalidAccessKeyId';
    if (key.expires !== undefined && key.expires < Date.now()) return 'SecurityTokenExpired';
    if (key.token !== request.headers['x-oss-security-token']) return 'InvalidSecurityToken';
    return signature === sign(request, key.secret) ? undefined : 'SignatureDoesNotMatch';
  }
}

/** The storage protocol's own signature (version 1). */
function sign({ method, path, query, headers }: ReceivedRequest, secret: string): string {
  const ownHeaders = Object.keys(headers)
    .filter((name) => name.startsWith('x-oss-'))
    .toSorted()
    .map((name) => `${name}:${headers[name]?.trim()}`);
  const parameters = [...query].toSorted(([one], [other]) => (one < other ? -1 : 1));
  const text = parameters.map(([name, value]) => (value ? `${name}=${value}` : name)).join('&');
  const resource = `/${BUCKET}${decodeURIComponent(path)}${text && `?${text}`}`;
  const signed = [
    method,
    headers['content-md5'] ?? '',
    headers['content-type'] ?? '',
    headers['x-oss-date'] ?? headers.date ?? '',
    ...ownHeaders,
    resource,
  ];
  return createHmac('sha1', secret).update(signed.join('\n')).digest('base64');
}
