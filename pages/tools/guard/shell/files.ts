import { toPlace } from './change-folder.ts';
import type { ShellState } from './shell-state.ts';
import { UNKNOWN } from './text-values.ts';

/** What the text itself wrote into a file; none for other files. */
export function fileText({ files, folders }: ShellState, path: string): readonly string[] | undefined {
  const texts = folders.flatMap((folder) => files.get(toPlace(folder, path)) ?? []);
  return texts.length > 0 ? texts : undefined;
}

export function writeFile(state: ShellState, path: string, texts: readonly string[], isAdded = false): ShellState {
  const files = new Map(state.files);
  for (const folder of state.folders) {
    const place = toPlace(folder, path);
    const before = isAdded ? files.get(place) : undefined;
    files.set(place, before ? before.flatMap((start) => texts.map((text) => start + text)) : texts);
  }
  return { ...state, files };
}

/** What a program finds that reads a file. */
export const readFile = (state: ShellState, path: string): readonly string[] => fileText(state, path) ?? [UNKNOWN];
