import { statSync } from 'node:fs';
import { extname, join, sep } from 'node:path';

const statOf = (path: string) => statSync(path, { throwIfNoEntry: false });

/** The file that answers a decoded request path, or nothing for a path that leads out of the folder. */
export function resolveFilePath(outPath: string, urlPath: string): string | undefined {
  const path = join(outPath, urlPath === '' || urlPath === '/' ? 'index.html' : urlPath);
  if (path !== outPath && !path.startsWith(outPath + sep)) return undefined;
  if (extname(path)) return path;
  if (statOf(path)?.isDirectory()) return join(path, 'index.html');
  return statOf(`${path}.html`) ? `${path}.html` : path;
}
