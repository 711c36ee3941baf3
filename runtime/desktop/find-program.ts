import { accessSync, constants } from 'node:fs';
import path from 'node:path';
import { engine } from '../browser/engine.ts';

/** A program of the user's desktop. Without a display there is none, so nothing can open by mistake in a test. */
export function findDesktopProgram(name: string) {
  if (engine.isHeadless) return undefined;
  return (process.env['PATH'] ?? '')
    .split(path.delimiter)
    .map((folder) => path.join(folder, name))
    .find((file) => {
      try {
        accessSync(file, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });
}
