import { randomUUID } from 'node:crypto';
import { constants, type Stats } from 'node:fs';
import { dirname, join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { makeFolder } from '#main/utils/make-folder.ts';
import {
  chmod,
  chown,
  copyFile,
  createReadStream,
  open,
  rename,
  rm,
  stat,
  truncate,
  writeFile,
} from '#main/utils/user-files.ts';
import { resolvePlace } from './resolve-place.ts';

/** A name for a file that becomes another one. The dot keeps it out of searches. */
export const temporaryName = () => `.${randomUUID()}.part`;

/** Creates the folder with its parents; whoever needs it reports why it is missing. */
export async function ensureDir(path: string) {
  await makeFolder(path).catch(() => {});
}

/** Lets `fill` write a new file beside the place, which then takes the place at once: nobody ever sees half of it. */
export async function writeBeside(place: string, fill: (temporary: string) => Promise<unknown>) {
  const temporary = join(dirname(place), temporaryName());
  try {
    await fill(temporary);
    await rename(temporary, place);
  } catch (error) {
    await rm(temporary, { force: true });
    throw error;
  }
}

/** What a file is to hold. A part holds only until the next one is asked for. */
type Content = () => Iterable<Uint8Array> | AsyncIterable<Uint8Array>;

async function writeParts(path: string, content: Content, flags = 'w') {
  const file = await open(path, flags);
  try {
    for await (const part of content()) await file.writeFile(part);
  } finally {
    await file.close();
  }
}

/** Gives a file new bytes in its own place. When the disk is full, the old ones return: only what is written over is kept. */
async function writeOver(path: string, content: Content) {
  // It may be made from what is written over here.
  const parts: Buffer[] = [];
  for await (const part of content()) parts.push(Buffer.from(part));
  const { size } = await stat(path);
  const length = parts.reduce((sum, part) => sum + part.length, 0);
  const end = Math.min(size, length);
  const old = end ? await buffer(createReadStream(path, { end: end - 1 })) : Buffer.alloc(0);
  try {
    await writeParts(path, () => parts, 'r+');
    await truncate(path, length);
  } catch (error) {
    await writeParts(path, () => [old], 'r+');
    await truncate(path, size);
    throw error;
  }
}

/** Makes a file to be filled, with what belongs to another one beside its content: owner, mode and attributes. */
async function copyIdentity(from: string, to: string, { uid, gid, mode }: Stats) {
  // The copy has attributes on macOS and Windows only; without them an empty file does.
  if (process.platform === 'linux') await writeFile(to, '');
  else await copyFile(from, to, constants.COPYFILE_FICLONE);
  const copy = await stat(to);
  if (copy.uid !== uid || copy.gid !== gid) await chown(to, uid, gid);
  if (copy.mode !== mode) await chmod(to, mode);
}

const MAY_NOT_REPLACE = ['EACCES', 'EPERM', 'EROFS', 'EBUSY', 'EXDEV'];

/** Gives a file a new content. Links to it, its mode and its owner stay. */
export async function replaceContent(path: string, content: Content) {
  const place = await resolvePlace(path);
  const old = await stat(place).catch(() => undefined);
  // Devices are no files to replace, and a new file would part from the other names of the old one.
  if (old && !old.isFile()) return writeParts(place, content);
  if (old && old.nlink > 1) return writeOver(place, content);
  try {
    await writeBeside(place, async (temporary) => {
      if (old) await copyIdentity(place, temporary, old);
      await writeParts(temporary, content);
    });
  } catch (error) {
    // The folder is closed to us, or the owner is another one: the file itself may still be open.
    if (!old || !MAY_NOT_REPLACE.includes((error as NodeJS.ErrnoException).code ?? '')) throw error;
    await writeOver(place, content);
  }
}
