import type { Command } from '../syntax/shell-syntax.ts';
import { UNKNOWN } from './text-values.ts';

/** What a variable can hold: each value is a list, mostly of one text. */
export type Values = readonly (readonly string[])[];

/** A shell between two commands, as far as the text tells. */
export interface ShellState {
  /** Where it can stand, and where it stood before. */
  readonly folders: readonly string[];
  readonly lastFolders: readonly string[];
  readonly variables: ReadonlyMap<string, Values>;
  /** What a name can stand for: functions, and none for the program of that name. */
  readonly functions: ReadonlyMap<string, readonly (Command | undefined)[]>;
  /** `$1` and the others. */
  readonly args: Values;
  /** What the text itself wrote into files. */
  readonly files: ReadonlyMap<string, readonly string[]>;
  /** Folders that the text made, or took away. */
  readonly madeFolders: readonly string[];
  readonly lostFolders: readonly string[];
}

/** Where a command leaves the shell: when it went well, and when it did not. None where it never gets there. */
export interface Outcome {
  readonly done?: ShellState;
  readonly failed?: ShellState;
}

const MAX_CHOICES = 50;

function unite<T>(one: readonly T[], other: readonly T[]): readonly T[] {
  if (one === other) return one;
  const keyOf = (item: T) => (Array.isArray(item) ? JSON.stringify(item) : item);
  const known = new Set(one.map(keyOf));
  const added = other.filter((item) => !known.has(keyOf(item)));
  if (added.length === 0) return one;
  if (one.length + added.length > MAX_CHOICES) throw new RangeError('Too many ways to run one text');
  return [...one, ...added];
}

function uniteMaps<T>(
  one: ReadonlyMap<string, readonly T[]>,
  other: ReadonlyMap<string, readonly T[]>,
  missing: (name: string) => readonly T[],
): ReadonlyMap<string, readonly T[]> {
  if (one === other) return one;
  const changed = new Map<string, readonly T[]>();
  for (const name of new Set([...one.keys(), ...other.keys()])) {
    const known = one.get(name);
    const all = unite(known ?? missing(name), other.get(name) ?? missing(name));
    if (all !== known) changed.set(name, all);
  }
  return changed.size > 0 ? new Map([...one, ...changed]) : one;
}

/** Lists that zsh fills by itself. */
const LIST_OF_SHELL = /^(?:commands|builtins|aliases|[gs]aliases|functions|history|historywords|dirstack)$/;

/** What the text gives no value has that of the environment, where names are in capitals, or none. */
export const unsetValue = (name: string): Values => [[/[A-Z]/.test(name) || LIST_OF_SHELL.test(name) ? UNKNOWN : '']];

/** The shell after one of two ways; the first itself, if the second brings nothing new. */
export function joinStates(one: ShellState | undefined, other: ShellState | undefined): ShellState | undefined {
  if (!one || !other || one === other) return one ?? other;
  // Sure is only what both ways did.
  const madeFolders = one.madeFolders.filter((folder) => other.madeFolders.includes(folder));
  const joined: ShellState = {
    folders: unite(one.folders, other.folders),
    lastFolders: unite(one.lastFolders, other.lastFolders),
    variables: uniteMaps(one.variables, other.variables, unsetValue),
    functions: uniteMaps(one.functions, other.functions, () => [undefined]),
    args: unite(one.args, other.args),
    files: uniteMaps(one.files, other.files, () => [UNKNOWN]),
    madeFolders: madeFolders.length === one.madeFolders.length ? one.madeFolders : madeFolders,
    lostFolders: unite(one.lostFolders, other.lostFolders),
  };
  const isSame = (Object.keys(joined) as (keyof ShellState)[]).every((key) => joined[key] === one[key]);
  return isSame ? one : joined;
}

/** What a loop changes anew in each round can become anything. */
export function forgetChanged(before: ShellState, after: ShellState): ShellState {
  const changed = [...after.variables].filter(([name, values]) => before.variables.get(name) !== values);
  return {
    ...after,
    variables: new Map([...after.variables, ...changed.map(([name]) => [name, [[UNKNOWN]]] as const)]),
    files: new Map(
      [...after.files].map(([place, texts]) => [place, before.files.get(place) === texts ? texts : [UNKNOWN]]),
    ),
  };
}

export const joinOutcomes = (one: Outcome, other: Outcome): Outcome => ({
  done: joinStates(one.done, other.done),
  failed: joinStates(one.failed, other.failed),
});

/** The shell behind a command, however that ended. */
export const stateAfter = ({ done, failed }: Outcome): ShellState | undefined => joinStates(done, failed);

export function setVariable(state: ShellState, name: string, values: Values | undefined): ShellState {
  const variables = new Map(state.variables);
  if (values) variables.set(name, values);
  else variables.delete(name);
  return { ...state, variables };
}

/** Where the shell cuts a value into words: at blanks, and at the signs that the text names for it. */
export function separatorOf({ variables }: ShellState): RegExp {
  const signs = (variables.get('IFS') ?? []).flat().join('');
  return new RegExp(`[\\s${signs.replace(/[\\\]^-]/g, String.raw`\$&`)}]`);
}

/** With one change, however the command ended. */
export const mapOutcome = ({ done, failed }: Outcome, change: (state: ShellState) => ShellState): Outcome => ({
  done: done && change(done),
  failed: failed && change(failed),
});
