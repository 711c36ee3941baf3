import type { TaskFolder } from './folder-archive.ts';

interface Folder {
  readonly files: TaskFolder['files'][number][];
  readonly subFolders: Record<string, Folder>;
}

/** Any name can be that of a folder, also "constructor". */
const emptyFolder = (): Folder => ({ files: [], subFolders: Object.create(null) as Folder['subFolders'] });

/** Sorts files into folders by the paths that are their names, in the order in which they come. */
export function buildTaskFolder(files: TaskFolder['files']): TaskFolder {
  const root = emptyFolder();
  for (const file of files) {
    const folders = file.file_name
      .split('/')
      .slice(0, -1)
      // A name that climbs out would land elsewhere when an archive is unpacked.
      .filter((name) => name && name !== '.' && name !== '..');
    let folder = root;
    for (const name of folders) folder = folder.subFolders[name] ??= emptyFolder();
    folder.files.push(file);
  }
  return root;
}
