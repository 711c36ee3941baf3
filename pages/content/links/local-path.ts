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

/** The file of this machine that the address of a link or picture names, if it is one. */
export function linkedFile(address: string, folder?: string): string | undefined {
  const name = decoded(address);
  return OTHER_KIND.test(name) || name.startsWith('#') ? undefined : localPath(name, folder);
}

function decoded(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    return address;
  }
}
