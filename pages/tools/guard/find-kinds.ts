import { networkPlace } from './network-place.ts';

export type Kind = 'folder' | 'file' | 'nothing';

/** What lies at these paths. One on another machine counts as a folder. */
export async function findKinds(paths: readonly string[]): Promise<ReadonlyMap<string, Kind>> {
  const kinds = new Map<string, Kind>(paths.map((path) => [path, 'folder']));
  const near = paths.filter((path) => !networkPlace(path));
  if (near.length === 0) return kinds;
  // Only in a folder there is a ".".
  const { exists = [] } = await fileToolAPI.resolvePaths({ paths: near.flatMap((path) => [path, `${path}/.`]) });
  for (const [index, path] of near.entries()) {
    const [isThere, isFolder] = exists.slice(2 * index);
    kinds.set(path, isFolder ? 'folder' : isThere ? 'file' : 'nothing');
  }
  return kinds;
}
