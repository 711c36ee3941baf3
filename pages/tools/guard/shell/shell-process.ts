import type { CommandNotes } from '../notes.ts';
import { parseScript } from '../syntax/parse-script.ts';
import { type Command, UnreadableText } from '../syntax/shell-syntax.ts';
import { afterProgram } from './after-program.ts';
import { BUILTINS } from './builtins.ts';
import { fileText } from './files.ts';
import { checkNumbers, READS_NUMBERS } from './numbers.ts';
import { findOutput } from './outputs.ts';
import { noteProgram, noteProgramPath, programName } from './program-starter.ts';
import { type FrameKind, type KindOf, type Run, type Shell, unchanged } from './run.ts';
import { joinOutcomes, joinStates, mapOutcome, type Outcome, type ShellState, type Values } from './shell-state.ts';
import { isKnown, UNKNOWN } from './text-values.ts';

/** More than a text runs that a person wrote. */
const MAX_COMMANDS = 3000;
/** Scripts and functions in each other, which could go on for ever. */
const MAX_DEPTH = 60;

interface Frame {
  readonly kind: FrameKind;
  /** The shell as it was where somebody left. */
  left?: ShellState;
}

/** Goes through commands in the order in which the shell would run them. */
type Follow = (shell: ShellProcess, command: Command, run: Run) => Outcome;

/** A shell that starts what words name: functions, commands of its own, programs. */
export class ShellProcess implements Shell {
  readonly notes: CommandNotes;
  readonly home: string;
  readonly kindOf: KindOf;
  /** In zsh a list is used whole, and its first item has the number 1. */
  readonly isZsh: boolean;
  readonly #functions = new Set<Command>();
  readonly #called = new Set<Command>();
  readonly #frames: Frame[] = [];
  readonly #follow: Follow;
  #count = 0;
  #lastStream = 2;

  constructor(
    { notes, home, kindOf, isZsh }: Pick<ShellProcess, 'notes' | 'home' | 'kindOf' | 'isZsh'>,
    follow: Follow,
  ) {
    this.#follow = follow;
    this.notes = notes;
    this.home = home;
    this.kindOf = kindOf;
    this.isZsh = isZsh;
  }

  follow(command: Command, run: Run): Outcome {
    return this.#follow(this, command, run);
  }

  /** The name under which a process is read or written. */
  nextStream(): string {
    return `/dev/fd/${++this.#lastStream}`;
  }

  runText = (text: string, run: Run): Outcome => {
    try {
      if (isKnown(text)) return this.inFrame('script', () => this.follow(parseScript(text), run)).outcome;
    } catch (error) {
      if (!(error instanceof UnreadableText)) throw error;
      this.notes.doubts.add(error.line || run.source);
      return unchanged(run);
    }
    this.notes.doubts.add(run.source);
    return unchanged(run);
  };

  leave = (kind: 'loop' | 'function', state: ShellState): boolean => {
    // Nobody leaves a loop around a function from within, nor anything around a script.
    const frame = this.#frames.findLast((one) => one.kind === kind || one.kind !== 'loop');
    if (frame?.kind !== kind) return false;
    frame.left = joinStates(frame.left, state);
    return true;
  };

  /** Does what somebody can leave early, and answers the shell as it was there, too. */
  inFrame<Result>(kind: FrameKind, work: (frame: Frame) => Result) {
    if (this.#frames.length === MAX_DEPTH) throw new RangeError('Too many scripts in each other');
    const frame: Frame = { kind };
    this.#frames.push(frame);
    try {
      return { outcome: work(frame), left: frame.left };
    } finally {
      this.#frames.pop();
    }
  }

  define(name: string, body: Command, { state }: Run): Outcome {
    this.#functions.add(body);
    return { done: { ...state, functions: new Map(state.functions).set(name, [body]) } };
  }

  /** Functions that nobody called here can be called by others. */
  followFunctions(run: Run): void {
    const doubts = [...this.notes.doubts];
    for (const body of this.#functions) if (!this.#called.has(body)) this.#call(body, [[UNKNOWN]], run);
    // With what they would be called is not known, but that is no reason to ask.
    this.notes.doubts.clear();
    for (const doubt of doubts) this.notes.doubts.add(doubt);
  }

  #call(body: Command, args: Values, run: Run): Outcome {
    this.#called.add(body);
    const inner = { ...run, state: { ...run.state, args } };
    const { outcome, left } = this.inFrame('function', () => this.follow(body, inner));
    const after = joinOutcomes(outcome, { done: left, failed: left });
    return mapOutcome(after, (state) => ({ ...state, args: run.state.args }));
  }

  start(words: readonly string[], run: Run): Outcome {
    const [name = '', ...args] = words;
    const bodies = run.state.functions.get(name) ?? [undefined];
    return bodies
      .map((body) => (body ? this.#call(body, [args], run) : this.startProgram(words, run)))
      .reduce(joinOutcomes);
  }

  startProgram = (words: readonly string[], run: Run): Outcome => {
    if (++this.#count > MAX_COMMANDS) throw new RangeError('Too many commands in one text');
    const [program = '', ...args] = words;
    if (!program) return unchanged(run);
    const { state, source } = run;
    const name = programName(program);
    if (!isKnown(name) || /[*?]|\[.+\]|^[{}]$/.test(name)) this.notes.doubts.add(source);
    noteProgramPath(this.notes, program, state.folders, source);
    if (READS_NUMBERS.test(words.join(' '))) checkNumbers(args, run, this.notes.doubts);

    const builtin = Object.hasOwn(BUILTINS, name) ? BUILTINS[name] : undefined;
    if (builtin) return builtin(args, run, this);
    // A script that the same text wrote before.
    if (program.includes('/') && fileText(state, program)) return this.startProgram(['bash', ...words], run);

    const found = { ...run, name, args, folders: state.folders, fileText: (path: string) => fileText(state, path) };
    const started = noteProgram(this.notes, found);
    if (started.length === 0) run.output.add(findOutput(name, args, run));
    let outcome = afterProgram(name, args, run, this);
    for (const { script, words: inner = [], isInShell } of started) {
      const texts = inner.every(isKnown) ? [...run.texts, inner.join(' ')] : run.texts;
      const after = script === undefined ? this.startProgram(inner, { ...run, texts }) : this.runText(script, run);
      if (isInShell) outcome = after;
    }
    return outcome;
  };
}
