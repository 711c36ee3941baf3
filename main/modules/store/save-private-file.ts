import { closeSync, ftruncateSync, mkdirSync, openSync, renameSync, rmSync, writeFileSync, writeSync } from 'node:fs';
import { dirname } from 'node:path';
import { patiently } from './patiently.ts';

/**
 * Writes a file that only the user can read. It is written beside the old one, which stays whole when the disk is full
 * or the process is killed. (Libraries for this take a write that was cut short for a finished one.)
 */
export function savePrivateFile(path: string, content: string | Uint8Array) {
  const newPath = `${path}.new`;
  try {
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(newPath, content, { mode: 0o600, flush: true });
    patiently(() => renameSync(newPath, path));
  } catch (error) {
    rmSync(newPath, { force: true });
    throw error;
  }
}

/** Puts a shorter content into the blocks that a file has already. Where even that fails, the file goes. */
export function writeInPlace(path: string, content: string) {
  try {
    const file = openSync(path, 'r+');
    try {
      ftruncateSync(file, writeSync(file, content, 0));
    } finally {
      closeSync(file);
    }
  } catch {
    rmSync(path, { force: true });
  }
}
