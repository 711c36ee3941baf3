import { isWindows } from '#pages/core/platform.ts';
import type { CommandNotes } from './notes.ts';
import type { KindOf } from './shell/run.ts';
import { readShell } from './shell/read-shell.ts';
import { readWindowsText } from './windows/read-windows-text.ts';

/** More folders than a text asks for, one after the other. */
const MAX_ROUNDS = 20;

/** What a command text would touch and do. Where that depends on which folders are there, it is read again. */
export async function readCommand(command: string, folder: string): Promise<CommandNotes> {
  const known = new Map<string, ReturnType<KindOf>>();
  let home = '~';
  for (let round = 0; ; round++) {
    const wanted = new Set<string>();
    const kindOf: KindOf = (path) => {
      if (!known.has(path)) wanted.add(path);
      return known.get(path);
    };
    const surroundings = { home, folder, kindOf };
    const notes = isWindows() ? readWindowsText(command, surroundings) : readShell(command, surroundings);
    if (round > 0 && (wanted.size === 0 || round === MAX_ROUNDS)) return notes;
    // Only in a folder there is a ".".
    const asked = [...wanted].flatMap((path) => [path, `${path}/.`]);
    const { paths, exists = [] } = await fileToolAPI.resolvePaths({ paths: ['~', ...asked] });
    home = paths[0] ?? home;
    for (const [index, path] of [...wanted].entries()) {
      const [isThere, isFolder] = exists.slice(2 * index + 1);
      known.set(path, isFolder ? 'folder' : isThere ? 'file' : 'nothing');
    }
  }
}
