import { isAbsolute, join, normalize } from 'node:path';
import type { TransferFileMeta } from '#contract/bridge/file.ts';
import { isWebAddress } from './fetch-file.ts';
import { fromFolder, resolvePlace } from './resolve-place.ts';

const lastPart = (path: string) => path.split(/[\\/]/).at(-1) ?? '';
let lastFallback = 0;

/** The file's name at its source, without whatever could lead to another folder. */
export function nameFromAddress(address: string): string {
  const path = address.split(isWebAddress(address) ? /[?#]/ : '?', 1)[0] ?? '';
  const name = lastPart(decodeURIComponent(lastPart(path)));
  if (!['', '.', '..'].includes(name)) return name;
  // Files of one call must not share a name.
  lastFallback = Math.max(Date.now(), lastFallback + 1);
  return `download_${lastFallback}`;
}

/** Where a download goes. `folder` takes what has no absolute path. */
export async function getDownloadTarget(
  { file_path, cdn_url = '' }: TransferFileMeta,
  folder: string,
): Promise<string> {
  if (!file_path) return join(folder, nameFromAddress(cdn_url));
  if (isAbsolute(file_path)) return file_path;
  const path = fromFolder(folder, file_path);
  // Behind a link, ".." is not the folder that the text says.
  return path.includes('..') ? resolvePlace(path) : normalize(path);
}

/** The file to write: a path that was given leads through links, a name from an address takes the place of one. */
export const getPlaceToWrite = ({ file_path }: TransferFileMeta, target: string) =>
  file_path ? resolvePlace(target) : target;
