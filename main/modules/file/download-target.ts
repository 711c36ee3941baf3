import { createHash } from 'node:crypto';
import { basename, dirname, isAbsolute, join, normalize, parse } from 'node:path';
import type { TransferFileMeta } from '#contract/bridge/file.ts';
import { isWebAddress } from './fetch-file.ts';
import { fitToSystem, fromFolder, resolvePlace } from './resolve-place.ts';

/** In bytes of UTF-8: what every system takes. */
const MAX_NAME_LENGTH = 255;

/** Shortens a name that no system would take. Names that differ stay different, and the ending stays. */
function fitName(name: string): string {
  const bytes = Buffer.from(name);
  if (bytes.length <= MAX_NAME_LENGTH) return name;
  const { ext } = parse(name);
  const ending = `~${createHash('sha256').update(name).digest('hex').slice(0, 8)}${ext.length < 20 ? ext : ''}`;
  const start = bytes.toString('utf8', 0, MAX_NAME_LENGTH - Buffer.byteLength(ending));
  // What the cut has left of a last character.
  return start.replace(/\uFFFD+$/, '') + ending;
}

/** Decodes what is encoded; in "100%.pdf" nothing is. */
const decodeName = (name: string) =>
  name.replace(/(?:%[\da-f]{2})+/gi, (codes) => {
    try {
      return decodeURIComponent(codes);
    } catch {
      return codes;
    }
  });

const lastPart = (path: string) => path.split(/[\\/]/).at(-1) ?? '';
let lastFallback = 0;

/** The file's name at its source, without whatever could lead to another folder. */
export function nameFromAddress(address: string): string {
  const path = address.split(isWebAddress(address) ? /[?#]/ : '?', 1)[0] ?? '';
  const name = lastPart(decodeName(lastPart(path)));
  if (!['', '.', '..'].includes(name)) return name;
  // Files of one call must not share a name.
  lastFallback = Math.max(Date.now(), lastFallback + 1);
  return `download_${lastFallback}`;
}

/** Where a download goes. `folder` takes what has no absolute path. */
export async function getDownloadTarget(entry: TransferFileMeta, folder: string): Promise<string> {
  const target = await findTarget(entry, folder);
  const [name, fitting] = [basename(target), fitName(basename(target))];
  return name === fitting ? target : `${dirname(target)}/${fitting}`;
}

async function findTarget({ file_path, cdn_url = '' }: TransferFileMeta, folder: string): Promise<string> {
  const wanted = fitToSystem(file_path || nameFromAddress(cdn_url));
  if (!file_path) return join(folder, wanted);
  if (isAbsolute(wanted)) return wanted;
  const path = fromFolder(folder, wanted);
  // Behind a link, ".." is not the folder that the text says.
  return path.includes('..') ? resolvePlace(path) : normalize(path);
}

/** The file to write: a path that was given leads through links, a name from an address takes the place of one. */
export const getPlaceToWrite = ({ file_path }: TransferFileMeta, target: string) =>
  file_path ? resolvePlace(target) : target;
