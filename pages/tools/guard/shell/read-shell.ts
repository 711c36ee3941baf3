import { CommandNotes } from '../notes.ts';
import { follow } from './follow-script.ts';
import { Output } from './outputs.ts';
import type { KindOf } from './run.ts';
import { ShellProcess } from './shell-process.ts';
import type { ShellState } from './shell-state.ts';

/** What a reader has to know of the machine. */
export interface Surroundings {
  readonly home: string;
  /** Where the text will run. */
  readonly folder: string;
  readonly kindOf: KindOf;
}

/** Notes what a text for a Unix shell would touch and do. */
export function readShell(text: string, { home, folder, kindOf }: Surroundings): CommandNotes {
  const notes = new CommandNotes();
  const state: ShellState = {
    folders: [folder],
    lastFolders: [folder],
    variables: new Map(),
    functions: new Map(),
    args: [[]],
    files: new Map(),
    madeFolders: [],
    lostFolders: [],
  };
  // Which shell it will be is not known here. They differ in what they make of lists.
  const isZshEach = /=\(/.test(text) ? [false, true] : [false];
  try {
    for (const isZsh of isZshEach) {
      const run = { state, input: [], output: new Output(), source: text, texts: [] };
      const shell = new ShellProcess({ notes, home, kindOf, isZsh }, follow);
      shell.runText(text, run);
      shell.followFunctions(run);
    }
  } catch (error) {
    // A text with no end of possible meanings is written to be unreadable, or by a machine.
    if (!(error instanceof RangeError)) throw error;
    notes.doubts.add(text);
  }
  return notes;
}
