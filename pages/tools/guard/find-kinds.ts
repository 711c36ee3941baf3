export type Kind = 'folder' | 'file' | 'nothing';

/** What lies at these paths. */
export async function findKinds(paths: readonly string[]): Promise<ReadonlyMap<string, Kind>> {
  if (paths.length === 0) return new Map();
  // Only in a folder there is a ".".
  const { exists = [] } = await fileToolAPI.resolvePaths({ paths: paths.flatMap((path) => [path, `${path}/.`]) });
  return new Map(
    paths.map((path, index) => {
      const [isThere, isFolder] = exists.slice(2 * index);
      return [path, isFolder ? 'folder' : isThere ? 'file' : 'nothing'];
    }),
  );
}
