import { spawnSync } from 'node:child_process';
import { dirname, sep } from 'node:path';
import { getRipgrepPath } from './run-ripgrep.ts';

/** Every Python environment has one. */
const ENVIRONMENT = `${sep}pyvenv.cfg`;

/** What git would take of a folder, apart from installed packages. */
async function listOwnFiles(folder: string): Promise<string[]> {
  const choice = ['--no-config', '--no-messages', '--no-require-git', '--glob', '!node_modules'];
  const { stdout } = spawnSync(await getRipgrepPath(), [...choice, '--files', '--null', '--', folder], {
    encoding: 'utf8',
    maxBuffer: Infinity,
    windowsHide: true,
  });
  const files = stdout.split('\0').slice(0, -1);
  const environments = files.filter((file) => file.endsWith(ENVIRONMENT)).map((file) => dirname(file) + sep);
  if (environments.length === 0) return files;
  return files.filter((file) => !environments.some((place) => file.startsWith(place)));
}

/** Those around a file, from the inside out, as far as they are new. */
function foldersUpTo(root: string, file: string, known: ReadonlySet<string>): string[] {
  const places: string[] = [];
  for (let place = dirname(file); place.length > root.length && !known.has(place); place = dirname(place))
    places.push(place);
  return places;
}

/**
 * Of the folders that lead to these files, the outermost ones in which nothing is the user's own work: what `.gitignore`
 * names, installed packages and Python environments.
 */
export async function findQuietFolders(folder: string, files: readonly string[]): Promise<string[]> {
  const own = new Set<string>();
  for (const file of await listOwnFiles(folder)) for (const place of foldersUpTo(folder, file, own)) own.add(place);
  const quiet = new Set<string>();
  const seen = new Set(own);
  for (const file of files) {
    const places = foldersUpTo(folder, file, seen);
    for (const place of places) seen.add(place);
    const outermost = places.at(-1);
    const parent = outermost && dirname(outermost);
    if (outermost && parent && (parent === folder || own.has(parent))) quiet.add(outermost);
  }
  return [...quiet];
}
