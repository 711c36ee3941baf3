import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';

/** Small enough that the page answers the user between two pieces. */
const PIECE = 512 * 1024;

/** The MD5 digest of a file of any size, hexadecimal. */
export async function fileDigest(file: File): Promise<string> {
  const digest = md5.create();
  for (let start = 0; start < file.size; start += PIECE) {
    digest.update(new Uint8Array(await file.slice(start, start + PIECE).arrayBuffer()));
  }
  return bytesToHex(digest.digest());
}
