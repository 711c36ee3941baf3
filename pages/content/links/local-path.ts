import { isAbsolutePath, joinPath } from '#pages/base/files/file-path.ts';

/**
 * A path that a message names, on this machine. A path that begins with two slashes leads to another host, and merely
 * looking there makes Windows sign in to it: such a one is none.
 */
export function localPath(path: string, folder?: string): string | undefined {
  const name = path.trim();
  if (!name || /^[\\/]{2}/.test(name)) return undefined;
  return isAbsolutePath(name) ? name : joinPath(folder, name);
}

/** An address such as "file:" or "https:"; one letter is a drive of Windows. */
const OTHER_KIND = /^\s*[a-z][a-z\d+.-]+:/i;

/** Of this machine: another one would have its name behind the slashes. */
const FILE_ADDRESS = /^file:\/\/(?:\/(?=[a-z]:)|(?=\/))/i;

/** A place within a file that has an ending. Other names can have the sign themselves. */
const PLACE_IN_FILE = /(\.\w+)#[^/\\]*$/;

/** The file that the address of a link or picture names, if it is one: of this machine, or of the service's. */
export function linkedFile(address: string, folder?: string, isStored = false): string | undefined {
  const name = decoded(address.replace(FILE_ADDRESS, '').replace(PLACE_IN_FILE, '$1'));
  if (OTHER_KIND.test(name) || name.startsWith('#')) return undefined;
  const path = localPath(name, folder);
  return path && isStored ? storedPath(name, folder) : path;
}

/** The service writes paths with slashes, whatever this machine does, and knows no steps up in them. */
function storedPath(name: string, folder: string | undefined): string {
  if (!folder || isAbsolutePath(name)) return name;
  const parts: string[] = [];
  for (const part of `${folder}/${name}`.split('/')) {
    if (part === '..' && parts.length > 0) parts.pop();
    else if (part !== '.') parts.push(part);
  }
  return parts.join('/');
}

export function decoded(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    return address;
  }
}
