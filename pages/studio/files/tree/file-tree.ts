import { baseName } from '#pages/base/files/file-path.ts';

export interface FileEntry {
  /** From the task's folder on, with slashes. */
  readonly path: string;
  readonly name: string;
  readonly isFolder: boolean;
  /** In bytes. */
  readonly size?: number;
}

export const parentOf = (path: string): string => path.slice(0, Math.max(0, path.lastIndexOf('/')));

const { compare } = new Intl.Collator();

/** Folders first, then by name. */
export const sortEntries = (entries: readonly FileEntry[]): FileEntry[] =>
  entries.toSorted(
    (a, b) => Number(b.isFolder) - Number(a.isFolder) || compare(a.name.toLowerCase(), b.name.toLowerCase()),
  );

/** What each folder holds, by its path; the root's is empty. */
export type FolderContents = ReadonlyMap<string, readonly FileEntry[]>;

/** The files that were found, in the folders that lead to them. */
export function treeOfFound(found: readonly FileEntry[]): FolderContents {
  const contents = new Map<string, FileEntry[]>();
  const known = new Set(['']);
  const put = (entry: FileEntry) => {
    known.add(entry.path);
    const parent = parentOf(entry.path);
    if (!known.has(parent)) put({ path: parent, name: baseName(parent), isFolder: true });
    const siblings = contents.get(parent);
    if (siblings) siblings.push(entry);
    else contents.set(parent, [entry]);
  };
  for (const entry of found) if (!known.has(entry.path)) put(entry);
  return new Map([...contents].map(([path, inside]) => [path, sortEntries(inside)]));
}

export interface TreeRow {
  readonly entry: FileEntry;
  readonly level: number;
}

/** What is drawn of a tree, from the top down. */
export function rowsOf(contents: FolderContents, isOpen: (path: string) => boolean): TreeRow[] {
  const rows: TreeRow[] = [];
  const add = (folder: string, level: number) => {
    for (const entry of contents.get(folder) ?? []) {
      rows.push({ entry, level });
      if (entry.isFolder && isOpen(entry.path)) add(entry.path, level + 1);
    }
  };
  add('', 0);
  return rows;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

export function formatFileSize(size: number): string {
  const unit = Math.min(Math.floor(Math.log(size) / Math.log(1024)), UNITS.length - 1);
  return `${Number((size / 1024 ** unit).toFixed(1))} ${UNITS[unit]}`;
}
