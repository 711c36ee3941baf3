import { createHash, randomUUID } from 'node:crypto';
import type { ReceivedRequest } from '../server/request.ts';
import type { ObjectStore } from '../store/object-store.ts';
import { type AccessKeys, BUCKET } from './access-keys.ts';
import { contentTypeOf } from './content-type.ts';

const etagOf = (content: Uint8Array) => `"${createHash('md5').update(content).digest('hex').toUpperCase()}"`;
const escapeXml = (text: string) => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function xml(root: string, fields: Record<string, string>, status = 200): Response {
  const content = Object.entries(fields).map(([name, value]) => `<${name}>${escapeXml(value)}</${name}>`);
  const text = `<?xml version="1.0" encoding="UTF-8"?>\n<${root}>${content.join('')}</${root}>`;
  return new Response(text, { status, headers: { 'content-type': 'application/xml' } });
}

const fail = (status: number, code: string) =>
  xml('Error', { Code: code, Message: code, RequestId: randomUUID() }, status);

/**
 * The object storage's side of its protocol: put, get, head, delete and multipart uploads in one bucket. Anyone may
 * read, as from a public bucket behind a CDN; changes are signed.
 */
export class ObjectStorage {
  readonly #objects: ObjectStore;
  readonly #keys: AccessKeys;
  readonly #uploads = new Map<string, Map<number, Buffer>>();

  constructor(objects: ObjectStore, keys: AccessKeys) {
    this.#objects = objects;
    this.#keys = keys;
  }

  answer(request: ReceivedRequest): Response {
    const { method, query } = request;
    const name = decodeURIComponent(request.path.slice(1));
    const isRead = method === 'GET' || method === 'HEAD';
    if (isRead && !request.headers.authorization) return this.#read(name);
    const fault = this.#keys.findFault(request);
    if (fault) return fail(403, fault);

    if (isRead) return this.#read(name);
    const uploadId = query.get('uploadId');
    if (uploadId) return this.#continueUpload(uploadId, name, request);
    if (method === 'POST' && query.has('uploads')) {
      const id = randomUUID();
      this.#uploads.set(id, new Map());
      return xml('InitiateMultipartUploadResult', { Bucket: BUCKET, Key: name, UploadId: id });
    }
    if (method === 'PUT') {
      this.#objects.put(name, request.body, request.headers['content-type'] ?? contentTypeOf(name));
      return new Response(null, { headers: { etag: etagOf(request.body) } });
    }
    if (method !== 'DELETE') return fail(405, 'MethodNotAllowed');
    this.#objects.remove(name);
    return new Response(null, { status: 204 });
  }

  #read(name: string): Response {
    const object = this.#objects.get(name);
    if (!object) return fail(404, 'NoSuchKey');
    const headers = {
      'content-type': object.type,
      'content-length': String(object.content.length),
      etag: etagOf(object.content),
    };
    return new Response(object.content, { headers });
  }

  #continueUpload(id: string, name: string, { method, query, body }: ReceivedRequest): Response {
    const parts = this.#uploads.get(id);
    if (!parts) return fail(404, 'NoSuchUpload');
    if (method === 'PUT') {
      parts.set(Number(query.get('partNumber')), body);
      return new Response(null, { headers: { etag: etagOf(body) } });
    }
    this.#uploads.delete(id);
    if (method === 'DELETE') return new Response(null, { status: 204 });

    // The caller names the parts that make the object, in their order.
    const numbers = [...body.toString().matchAll(/<PartNumber>(\d+)<\/PartNumber>/g)].map(([, number]) =>
      Number(number),
    );
    const chosen = numbers.map((number) => parts.get(number));
    if (!chosen.every((part) => part !== undefined)) return fail(400, 'InvalidPart');
    const content = Buffer.concat(chosen);
    this.#objects.put(name, content, contentTypeOf(name));
    return xml('CompleteMultipartUploadResult', { Bucket: BUCKET, Key: name, ETag: etagOf(content) });
  }
}
