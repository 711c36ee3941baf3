import type { CommandNotes } from '../notes.ts';
import { isSystemProgram } from '../programs/named-paths.ts';
import { readProgram } from '../programs/read-program.ts';
import { findStarted, type Started } from '../programs/runners.ts';
import { isKnown } from './text-values.ts';

/** A program with its arguments, whatever shell starts it. */
export interface Call {
  readonly name: string;
  readonly args: readonly string[];
  readonly folders: readonly string[];
  readonly input: readonly string[];
  /** What the text itself wrote into a file. */
  readonly fileText?: (path: string) => readonly string[] | undefined;
  readonly source: string;
  readonly inputSource?: string;
  readonly texts: readonly string[];
  readonly isWindows?: boolean;
}

/** The name under which a program is known. In zsh `=rm` is the path of `rm`. */
export const programName = (word: string): string =>
  (word.split(/[\\/]/).at(-1) ?? '').replace(/^=|\.exe$/gi, '').toLowerCase();

/** Notes a program that is called by its path. */
export function noteProgramPath(notes: CommandNotes, word: string, folders: readonly string[], source: string): void {
  if (!/[\\/]/.test(word) || isSystemProgram(word)) return;
  notes.addValue({ path: word, source, isProgram: true }, folders);
  notes.addScript(word, folders);
}

/** Notes what a program is given, and answers what it starts in its turn. */
export function noteProgram(notes: CommandNotes, call: Call): readonly Started[] {
  const { name, args, folders, source, texts } = call;
  const started = findStarted(name, args);
  const carried = new Set(started?.flatMap(({ words = [] }) => words));
  const own = started ? args.filter((word) => !carried.has(word)) : args;
  const { names, deed, starts, isHidden, script } = readProgram(name, own, call);
  for (const { value, ...use } of names) notes.addValue({ path: value, source, ...use }, folders);
  if (script) notes.addScript(script, folders);
  if (isHidden) notes.doubts.add(call.inputSource ?? source);
  if (deed) {
    notes.addDeed({ ...deed, source, texts }, folders);
    // Consent to a deed is consent to what it is done to, and that has to be known.
    const isClear = args.every(isKnown) && folders.every(isKnown);
    if (!isClear) notes.doubts.add(source);
  }
  return [...(started ?? []), ...starts];
}
