/** How a folder is called where its path has no room. */
export function folderName(path: string): string {
  const pieces = path.split('/').filter(Boolean);
  return pieces.length > 1 ? (pieces.at(-1) ?? path) : path;
}

/**
 * A task for which the user picked no folder gets one of its own in their working directory: "projects/3/310000000001".
 * They know it by the name of that directory.
 */
export function taskFolderName(path: string): string {
  return folderName(path.replace(/\/\d+\/\d{6,}$/, ''));
}
