export interface FileEntry {
  /** From the task's folder on, with slashes. */
  readonly path: string;
  readonly name: string;
  readonly isFolder: boolean;
  /** In bytes. */
  readonly size?: number;
}

/** Folders first, then by name. */
export const sortEntries = (entries: readonly FileEntry[]): FileEntry[] =>
  entries.toSorted(
    (a, b) => Number(b.isFolder) - Number(a.isFolder) || a.name.toLowerCase().localeCompare(b.name.toLowerCase()),
  );

/** What each folder holds, by its path; the root's is empty. */
export type FolderContents = ReadonlyMap<string, readonly FileEntry[]>;

/** The files that were found, in the folders that lead to them. */
export function treeOfFound(found: readonly FileEntry[]): FolderContents {
  const entries = new Map<string, FileEntry>();
  for (const { path, isFolder, size } of found) {
    const names = path.split('/');
    names.forEach((name, index) => {
      const isLast = index === names.length - 1;
      const place = names.slice(0, index + 1).join('/');
      if (isLast) entries.set(place, { path: place, name, isFolder, size });
      else if (!entries.has(place)) entries.set(place, { path: place, name, isFolder: true });
    });
  }
  const contents = new Map<string, FileEntry[]>();
  for (const entry of entries.values()) {
    const parent = entry.path.slice(0, Math.max(0, entry.path.lastIndexOf('/')));
    contents.set(parent, [...(contents.get(parent) ?? []), entry]);
  }
  return new Map([...contents].map(([path, inside]) => [path, sortEntries(inside)]));
}

export interface TreeRow {
  readonly entry: FileEntry;
  readonly level: number;
}

/** What is drawn of a tree, from the top down. */
export function rowsOf(contents: FolderContents, isOpen: (path: string) => boolean, folder = '', level = 0): TreeRow[] {
  return (contents.get(folder) ?? []).flatMap((entry) => {
    const row = { entry, level };
    return entry.isFolder && isOpen(entry.path) ? [row, ...rowsOf(contents, isOpen, entry.path, level + 1)] : [row];
  });
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

export function formatFileSize(size: number): string {
  const unit = Math.min(Math.floor(Math.log(size) / Math.log(1024)), UNITS.length - 1);
  return `${Number((size / 1024 ** unit).toFixed(1))} ${UNITS[unit]}`;
}
