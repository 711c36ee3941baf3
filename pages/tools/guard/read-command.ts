import { isWindows } from '#pages/core/platform.ts';
import { findKinds, type Kind } from './find-kinds.ts';
import type { CommandNotes } from './notes.ts';
import type { KindOf } from './shell/run.ts';
import { readShell } from './shell/read-shell.ts';
import { readWindowsText } from './windows/read-windows-text.ts';

/** More folders than a text asks for, one after the other. */
const MAX_ROUNDS = 20;

/** What a command text would touch and do. Where that depends on which folders are there, it is read again. */
export async function readCommand(command: string, folder: string): Promise<CommandNotes> {
  const known = new Map<string, Kind>();
  const { paths } = await fileToolAPI.resolvePaths({ paths: ['~'] });
  const home = paths[0] ?? '~';
  for (let round = 0; ; round++) {
    const wanted = new Set<string>();
    const kindOf: KindOf = (path) => {
      if (!known.has(path)) wanted.add(path);
      return known.get(path);
    };
    const surroundings = { home, folder, kindOf };
    const notes = isWindows() ? readWindowsText(command, surroundings) : readShell(command, surroundings);
    if (wanted.size === 0 || round === MAX_ROUNDS) return notes;
    for (const [path, kind] of await findKinds([...wanted])) known.set(path, kind);
  }
}
