import type { TaskFolder } from './folder-archive.ts';

interface Folder {
  readonly files: TaskFolder['files'][number][];
  readonly subFolders: Record<string, Folder>;
}

/** Sorts files into folders by the paths that are their names, in the order in which they come. */
export function buildTaskFolder(files: TaskFolder['files']): TaskFolder {
  const root: Folder = { files: [], subFolders: {} };
  for (const file of files) {
    const folders = file.file_name
      .split('/')
      .slice(0, -1)
      // A name that climbs out would land elsewhere when an archive is unpacked.
      .filter((name) => name && name !== '.' && name !== '..');
    let folder = root;
    for (const name of folders) folder = folder.subFolders[name] ??= { files: [], subFolders: {} };
    folder.files.push(file);
  }
  return root;
}
