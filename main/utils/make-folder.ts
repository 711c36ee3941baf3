import { mkdir, stat } from './user-files.ts';
import { dirname } from 'node:path';

const codeOf = (error: unknown) => (error as NodeJS.ErrnoException).code;

/**
 * Makes a folder with all its missing parents. Node's own `recursive` tries for ever where the system denies a folder
 * by calling it missing, as below /proc.
 */
export async function makeFolder(path: string): Promise<void> {
  try {
    await mkdir(path);
  } catch (error) {
    // Windows denies the root of a drive instead of saying that it exists.
    if ((await stat(path).catch(() => undefined))?.isDirectory()) return;
    if (codeOf(error) !== 'ENOENT' || dirname(path) === path) throw error;
    await makeFolder(dirname(path));
    await mkdir(path).catch((failure: unknown) => {
      // Somebody else was quicker.
      if (codeOf(failure) !== 'EEXIST') throw failure;
    });
  }
}
