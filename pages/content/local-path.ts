import { isAbsolutePath, joinPath } from '#pages/base/file-path.ts';

/**
 * A path that a message names, on this machine. A path that begins with two slashes leads to another host, and merely
 * looking there makes Windows sign in to it: such a one is none.
 */
export function localPath(path: string, folder?: string): string | undefined {
  const name = path.trim();
  if (!name || /^[\\/]{2}/.test(name)) return undefined;
  return isAbsolutePath(name) ? name : joinPath(folder, name);
}
