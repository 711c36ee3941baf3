import { gunzipSync } from 'node:zlib';

const BLOCK = 512;

/** The files of a gzip-compressed tar archive, by their paths. */
export function readArchive(packed: Uint8Array): Map<string, Uint8Array<ArrayBuffer>> {
  const tar = gunzipSync(packed);
  const text = (start: number, length: number) => tar.toString('utf8', start, start + length).split('\0')[0] ?? '';
  const files = new Map<string, Uint8Array<ArrayBuffer>>();
  for (let at = 0; at + BLOCK <= tar.length && tar[at] !== 0;) {
    const prefix = text(at + 345, 155);
    const name = `${prefix && `${prefix}/`}${text(at, 100)}`.replace(/^\.\//, '');
    const size = parseInt(text(at + 124, 12), 8) || 0;
    const content = at + BLOCK;
    if (['0', ''].includes(text(at + 156, 1))) files.set(name, new Uint8Array(tar.subarray(content, content + size)));
    at = content + Math.ceil(size / BLOCK) * BLOCK;
  }
  return files;
}
