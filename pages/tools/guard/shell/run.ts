import type { Kind } from '../find-kinds.ts';
import type { CommandNotes } from '../notes.ts';
import type { Output } from './outputs.ts';
import type { Outcome, ShellState } from './shell-state.ts';

/** What a command finds when it starts. */
export interface Run {
  readonly state: ShellState;
  /** What stands on its input: each text that it can be. None where nothing does. */
  readonly input: readonly string[];
  readonly output: Output;
  /** The single command, as it is written. */
  readonly source: string;
  /** Where its input comes from, as it is written. */
  readonly inputSource?: string;
  /** The command and those that start it, as far as they mean the same each time. */
  readonly texts: readonly string[];
}

/** What lies at a path; none while nobody has looked. */
export type KindOf = (path: string) => Kind | undefined;

/** Where a command can leave early. */
export type FrameKind = 'loop' | 'function' | 'script';

/** What commands that change the shell, or start others, need of it. */
export interface Shell {
  readonly notes: CommandNotes;
  readonly home: string;
  readonly kindOf: KindOf;
  /** Runs a text in this shell. */
  readonly runText: (text: string, run: Run) => Outcome;
  /** Starts a program, whatever functions the shell has. */
  readonly startProgram: (words: readonly string[], run: Run) => Outcome;
  /** Leaves a loop or a function, if there is one. */
  readonly leave: (kind: 'loop' | 'function', state: ShellState) => boolean;
}

/** A command of the shell itself. */
export type Builtin = (args: readonly string[], run: Run, shell: Shell) => Outcome;

/** Nothing has changed, and nobody knows whether it went well. */
export const unchanged = ({ state }: Run): Outcome => ({ done: state, failed: state });
