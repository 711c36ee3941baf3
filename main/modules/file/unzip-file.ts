import { dirname, join } from 'node:path';
import { text } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import { type Entry, openPromise } from 'yauzl';
import { access, createWriteStream, mkdir, realpath, symlink } from '#main/utils/user-files.ts';
import { moveTogether } from './file-moves.ts';
import { temporaryName } from './replace-file.ts';
import { fitToSystem, isWithin, resolvePlace } from './resolve-place.ts';

const FILE_TYPE = 0o170000;
const LINK = 0o120000;
// Archives made on Windows carry no mode.
const getMode = ({ externalFileAttributes }: Entry) => externalFileAttributes >>> 16;

async function makeLinks(folder: string, links: ReadonlyMap<string, string>) {
  const root = await realpath(folder);
  const mustStay = async (path: string) => {
    if (!isWithin(root, await resolvePlace(path))) throw new Error(`A link in the archive leads outside: ${path}`);
  };
  for (const [path, target] of links) {
    // Below another link it would be made where that one leads.
    await mustStay(dirname(path));
    await mkdir(dirname(path), { recursive: true });
    await symlink(target, path);
  }
  // Once more: each link can change where another one leads.
  for (const path of links.keys()) await mustStay(path);
}

/** Unpacks an archive into a new folder. Names that would lead out of it are refused by the reader. */
export async function unpack(archive: string, folder: string) {
  await mkdir(folder);
  const links = new Map<string, string>();
  const zip = await openPromise(archive);
  try {
    for await (const entry of zip.eachEntry()) {
      const path = join(folder, fitToSystem(entry.fileName));
      if (entry.fileName.endsWith('/')) {
        await mkdir(path, { recursive: true });
        continue;
      }
      const content = await zip.openReadStreamPromise(entry);
      const mode = getMode(entry);
      if ((mode & FILE_TYPE) === LINK) {
        links.set(path, await text(content));
        continue;
      }
      await mkdir(dirname(path), { recursive: true });
      await pipeline(content, createWriteStream(path, { mode: mode & 0o777 || 0o666 }));
    }
  } finally {
    zip.close();
  }
  await makeLinks(folder, links);
}

/** The folder that an archive becomes: its path without the ending. */
export function getUnzippedFolder(archive: string): string {
  if (!archive.toLowerCase().endsWith('.zip')) throw new Error('Only .zip files are supported');
  return archive.slice(0, -'.zip'.length);
}

/** Extracts an archive beside itself. */
export async function unzipFile(archive: string): Promise<string> {
  const startTime = Date.now();
  await access(archive).catch(() => {
    throw new Error(`File not found: ${archive}`);
  });
  const folder = getUnzippedFolder(archive);
  console.log(`[FileModule] Unzipping ${archive} to ${folder}...`);
  await moveTogether(join(dirname(archive), temporaryName()), async (moves, store) => {
    await unpack(archive, join(store, 'new'));
    await moves.put(join(store, 'new'), folder);
  }).catch((error: unknown) => {
    console.error(`[FileModule] Unzip failed after ${Date.now() - startTime}ms:`, error);
    throw error;
  });
  console.log(`[FileModule] Unzip completed in ${Date.now() - startTime}ms`);
  return folder;
}
