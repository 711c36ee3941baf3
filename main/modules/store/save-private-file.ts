import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

const MAX_ATTEMPTS = 5;
const PAUSE = 20;

/** On Windows a virus scanner may hold the file for a moment. */
function takePlace(newPath: string, path: string) {
  for (let attempt = 1; ; attempt++) {
    try {
      return renameSync(newPath, path);
    } catch (error) {
      if (process.platform !== 'win32' || attempt === MAX_ATTEMPTS) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, PAUSE * attempt);
    }
  }
}

/**
 * Writes a file that only the user can read. It is written beside the old one, which stays whole when the disk is full
 * or the process is killed. (Libraries for this take a write that was cut short for a finished one.)
 */
export function savePrivateFile(path: string, content: string | Uint8Array) {
  const newPath = `${path}.new`;
  try {
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(newPath, content, { mode: 0o600, flush: true });
    takePlace(newPath, path);
  } catch (error) {
    rmSync(newPath, { force: true });
    throw error;
  }
}
