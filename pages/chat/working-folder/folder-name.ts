/** How a folder is called where its path has no room. */
export function folderName(path: string): string {
  const pieces = path.split('/').filter(Boolean);
  return pieces.length > 1 ? (pieces.at(-1) ?? path) : path;
}
