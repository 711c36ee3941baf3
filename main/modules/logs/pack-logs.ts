import { createWriteStream } from 'node:fs';
import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';

const MAX_AGE = 2 * 24 * 60 * 60 * 1000;

export interface LogFile {
  readonly name: string;
  readonly path: string;
  readonly modified: Date;
}

/** The shell's logs of the last two days, oldest first. */
export async function findRecentLogs(folder: string, now: number): Promise<LogFile[]> {
  const names = (await readdir(folder)).filter((name) => name.startsWith('main-') && name.endsWith('.log'));
  const files = await Promise.all(
    names.map(async (name) => ({ name, path: join(folder, name), modified: (await stat(join(folder, name))).mtime })),
  );
  return files
    .filter(({ modified }) => modified.getTime() >= now - MAX_AGE)
    .toSorted((one, other) => one.modified.getTime() - other.modified.getTime());
}

const localDate = (time: Date) => time.getFullYear() * 10000 + (time.getMonth() + 1) * 100 + time.getDate();

/** Says which days the archive covers. */
export function nameArchive(files: readonly LogFile[], now: number): string {
  const [first, last] = [files[0], files.at(-1)].map((file) => localDate(file?.modified ?? new Date(now)));
  return `logs_${first}-${last}_${now}.zip`;
}

/** Writes one archive and answers its size; a broken one is not left behind. */
export async function packLogs(files: readonly LogFile[], archivePath: string): Promise<number> {
  const { ZipArchive } = await import('archiver');
  // One at a time the files keep their order.
  const archive = new ZipArchive({ zlib: { level: 9 }, statConcurrency: 1 });
  const target = createWriteStream(archivePath);
  try {
    for (const { path, name } of files) archive.file(path, { name });
    await Promise.all([pipeline(archive, target), archive.finalize()]);
    return target.bytesWritten;
  } catch (error) {
    await rm(archivePath, { force: true });
    throw error;
  }
}
