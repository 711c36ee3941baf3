import type { CommandNotes } from '../notes.ts';
import { isSystemProgram } from '../programs/named-paths.ts';
import { COMMAND_VARIABLE } from '../programs/told-commands.ts';
import { parseScript } from '../syntax/script-parser.ts';
import {
  type Assignment,
  type Command,
  type Redirect,
  type SimpleCommand,
  UnreadableText,
  type Word,
} from '../syntax/shell-syntax.ts';
import { afterProgram } from './after-program.ts';
import { BUILTINS } from './builtins.ts';
import { fileText, readFile, writeFile } from './files.ts';
import { findOutput, Output } from './outputs.ts';
import { noteProgram, noteProgramPath, programName } from './program-starter.ts';
import { type FrameKind, type KindOf, type Run, type Shell, unchanged } from './run.ts';
import { runTexts } from './start-scripts.ts';
import {
  forgetChanged,
  joinOutcomes,
  joinStates,
  mapOutcome,
  type Outcome,
  setVariable,
  type ShellState,
  stateAfter,
  type Values,
} from './shell-state.ts';
import { isKnown, joinLists, joinValues, UNKNOWN } from './text-values.ts';
import { WordReader } from './word-reader.ts';

/** More than a text runs that a person wrote. Functions that call each other could go on for ever. */
const MAX_COMMANDS = 3000;
const MAX_DEPTH = 60;
/** Rounds of a loop after which it is taken for endless. */
const MAX_ROUNDS = 30;
const FIRST_ROUNDS = 3;

interface Frame {
  readonly kind: FrameKind;
  /** The shell as it was where somebody left. */
  left?: ShellState;
}

/** Code that a shell finds in what should be a number: `a[$(rm x)]`. */
const CODE_IN_NUMBER = /\[[^\]]*(?:\$\(|`)/;

const READS_NUMBERS = /^(?:test|\[\[?|let|declare|typeset|local|read|readarray|mapfile|unset|printf -v) /;

/** Of `$(<file)` the file. */
function readInputFile(script: Command): Word | undefined {
  const [step] = script.type === 'sequence' && script.steps.length === 1 ? script.steps : [];
  if (step?.command.type !== 'simple' || step.command.words.length > 0) return undefined;
  return step.command.redirects.find(({ operator }) => operator === '<')?.target;
}

/** Follows a script in its order, with the folder and the variables that each command would find. Runs nothing. */
export class ShellReader implements Shell {
  readonly notes: CommandNotes;
  readonly home: string;
  readonly kindOf: KindOf;
  readonly #functions = new Map<string, Command>();
  readonly #called = new Set<Command>();
  readonly #frames: Frame[] = [];
  #count = 0;
  #depth = 0;
  #processes = 2;

  constructor(notes: CommandNotes, home: string, kindOf: KindOf) {
    this.notes = notes;
    this.home = home;
    this.kindOf = kindOf;
  }

  runText = (text: string, run: Run): Outcome => {
    if (!isKnown(text)) {
      this.notes.doubts.add(run.source);
      return unchanged(run);
    }
    if (++this.#depth > MAX_DEPTH) throw new RangeError('Too many scripts in each other');
    try {
      return this.#follow(parseScript(text), run);
    } catch (error) {
      if (!(error instanceof UnreadableText)) throw error;
      this.notes.doubts.add(error.line || run.source);
      return unchanged(run);
    } finally {
      this.#depth--;
    }
  };

  leave = (kind: FrameKind, state: ShellState): boolean => {
    const frame = this.#frames.findLast((one) => one.kind === kind);
    if (frame) frame.left = joinStates(frame.left, state);
    return frame !== undefined;
  };

  /** Functions that nobody called here can be called by others. */
  followFunctions(run: Run): void {
    const doubts = [...this.notes.doubts];
    for (const body of this.#functions.values()) if (!this.#called.has(body)) this.#call(body, [[UNKNOWN]], run);
    // With what they would be called is not known, but that is no reason to ask.
    this.notes.doubts.clear();
    for (const doubt of doubts) this.notes.doubts.add(doubt);
  }

  #follow(command: Command, run: Run): Outcome {
    switch (command.type) {
      case 'simple':
        return this.#followSimple(command, run);
      case 'sequence':
        return this.#followSequence(command.steps, run);
      case 'chain':
        return this.#followChain(command, run);
      case 'pipeline':
        return this.#followPipeline(command, run);
      case 'negation': {
        const { done, failed } = this.#follow(command.command, run);
        return { done: failed, failed: done };
      }
      case 'subshell':
        this.#follow(command.body, run);
        return unchanged(run);
      case 'redirected':
        return this.#redirect(command.redirects, run, (inner) => this.#follow(command.command, inner));
      case 'branch': {
        const { done, failed } = this.#follow(command.condition, run);
        const { then, otherwise } = command;
        return joinOutcomes(
          done ? this.#follow(then, { ...run, state: done }) : {},
          failed && otherwise ? this.#follow(otherwise, { ...run, state: failed }) : { done: failed },
        );
      }
      case 'loop':
        return this.#followLoop(run, (state) => {
          const after = stateAfter(this.#follow(command.condition, { ...run, state }));
          return after && stateAfter(this.#follow(command.body, { ...run, state: after }));
        });
      case 'for':
        return this.#followFor(command, run);
      case 'choice': {
        this.#words(run).readText(command.subject);
        const outcomes = command.bodies.map((body) => this.#follow(body, run));
        return outcomes.reduce(joinOutcomes, unchanged(run));
      }
      case 'function':
        this.#functions.set(command.name, command.body);
        return { done: run.state };
      case 'test':
        return this.#followTest(command, run);
    }
  }

  #followSequence(steps: readonly { command: Command; isInBackground: boolean }[], run: Run): Outcome {
    let outcome: Outcome = { done: run.state };
    for (const { command, isInBackground } of steps) {
      const state = stateAfter(outcome);
      if (!state) break;
      outcome = this.#follow(command, { ...run, state });
      // What runs in the background changes its own shell only.
      if (isInBackground) outcome = { done: state };
    }
    return outcome;
  }

  #followChain({ left, operator, right }: Extract<Command, { type: 'chain' }>, run: Run): Outcome {
    const { done, failed } = this.#follow(left, run);
    const next = operator === '&&' ? done : failed;
    const after = next ? this.#follow(right, { ...run, state: next }) : {};
    return operator === '&&'
      ? { done: after.done, failed: joinStates(after.failed, failed) }
      : { done: joinStates(done, after.done), failed: after.failed };
  }

  #followPipeline({ commands, source }: Extract<Command, { type: 'pipeline' }>, run: Run): Outcome {
    let { input } = run;
    let outcome = unchanged(run);
    for (const [index, command] of commands.entries()) {
      const isLast = index === commands.length - 1;
      const output = isLast ? run.output : new Output();
      outcome = this.#follow(command, { ...run, input, output, inputSource: index > 0 ? source : run.inputSource });
      input = output.texts;
    }
    // Some shells run the last command themselves.
    return joinOutcomes(unchanged(run), outcome);
  }

  /** Goes round until nothing new comes of it. */
  #followLoop(run: Run, round: (state: ShellState) => ShellState | undefined): Outcome {
    const frame: Frame = { kind: 'loop' };
    this.#frames.push(frame);
    let { state } = run;
    for (let count = 0; ; count++) {
      if (count === MAX_ROUNDS) throw new RangeError('A loop without an end');
      const after = joinStates(round(state), frame.left);
      const next = joinStates(state, after && count >= FIRST_ROUNDS ? forgetChanged(state, after) : after) ?? state;
      if (next === state) break;
      state = next;
    }
    this.#frames.pop();
    return { done: state, failed: state };
  }

  #followFor({ name, items, body }: Extract<Command, { type: 'for' }>, run: Run): Outcome {
    const words = this.#words(run);
    const lists = items ? joinLists(items.map((item) => words.readWords(item))) : run.state.args;
    const values = [...new Set(lists.flat())];
    const round = (state: ShellState, given: Values) =>
      stateAfter(this.#follow(body, { ...run, state: setVariable(state, name, given) }));
    const isListed =
      lists.length === 1 && values.length <= MAX_ROUNDS && !values.some((value) => /[*?[\u{E000}]/u.test(value));
    if (!isListed)
      return this.#followLoop(run, (state) =>
        round(
          state,
          values.map((value) => [value]),
        ),
      );
    const frame: Frame = { kind: 'loop' };
    this.#frames.push(frame);
    let state: ShellState | undefined = run.state;
    for (const value of values) if (state) state = joinStates(round(state, [[value]]), frame.left);
    this.#frames.pop();
    return { done: state, failed: state };
  }

  #followTest({ words, isNumeric, source }: Extract<Command, { type: 'test' }>, run: Run): Outcome {
    const inner = { ...run, source };
    const reader = this.#words(inner);
    if (isNumeric) for (const word of words) this.#readNumber(word, inner);
    else this.start(['[[', ...words.map((word) => reader.readText(word)[0] ?? '')], inner);
    return unchanged(run);
  }

  #words(run: Run, changed: { state: ShellState } = { state: run.state }): WordReader {
    const output = () => {
      const gathered = new Output();
      return { gathered, inner: { ...run, state: changed.state, output: gathered } };
    };
    return new WordReader({
      get state() {
        return changed.state;
      },
      set state(state) {
        changed.state = state;
      },
      home: this.home,
      readOutput: (script) => {
        const { gathered, inner } = output();
        const file = readInputFile(script);
        if (file)
          gathered.add(
            this.#words(inner)
              .readText(file)
              .flatMap((path) => readFile(changed.state, path)),
          );
        this.#follow(script, inner);
        return gathered.texts;
      },
      openProcess: (script) => {
        const { gathered, inner } = output();
        this.#follow(script, { ...inner, input: [UNKNOWN] });
        const path = `/dev/fd/${++this.#processes}`;
        changed.state = writeFile(changed.state, path, gathered.texts);
        return path;
      },
      readNumber: (text) => this.#readNumber(text, run),
      doubt: () => this.notes.doubts.add(run.source),
    });
  }

  #readNumber(text: Word, run: Run): void {
    this.#checkNumbers([text.source, ...this.#words(run).readText(text)], run);
  }

  /** A name in a sum stands for its value, which is a sum again. */
  #checkNumbers(texts: readonly string[], { state, source }: Run): void {
    const names = texts.flatMap((text) => text.match(/[A-Za-z_]\w*/g) ?? []);
    const values = names.flatMap((name) => (state.variables.get(name) ?? []).flat());
    if ([...texts, ...values].some((text) => CODE_IN_NUMBER.test(text))) this.notes.doubts.add(source);
  }

  #followSimple(command: SimpleCommand, run: Run): Outcome {
    if (++this.#count > MAX_COMMANDS) throw new RangeError('Too many commands in one text');
    const { source } = command;
    const text = command.words.map((word) => word.source).join(' ');
    const texts = /[$`%]/.test(text) ? run.texts : [...run.texts, text];
    return this.#redirect(command.redirects, { ...run, source, texts }, (inner) => {
      const changed = { state: inner.state };
      const words = this.#words(inner, changed);
      const calls = joinLists(command.words.map((word) => words.readWords(word)));
      const isDeclaration = /^(?:declare|export|local|readonly|typeset)$/.test(command.words[0]?.source ?? '');
      // `declare -n name=other`: what is done to the one is done to the other.
      const isReference = isDeclaration && command.words.some((word) => /^-\w*n/.test(word.source));
      const isForAll = command.words.length === 0 || isDeclaration;
      for (const assignment of command.assignments) {
        const values = isReference ? [[UNKNOWN]] : this.#assign(assignment, words, changed.state);
        if (isForAll) changed.state = setVariable(changed.state, assignment.name, values);
        if (isDeclaration) this.#checkNumbers(values.flat(), inner);
        if (!isForAll || isDeclaration) this.#noteGiven(assignment.name, values, inner);
        else if (COMMAND_VARIABLE.test(assignment.name)) runTexts(values.flat(), inner, this);
      }
      const { state } = changed;
      if (command.words.length === 0) return { done: state };
      const outcome = calls.map((call) => this.start(call, { ...inner, state })).reduce(joinOutcomes);
      const last = calls.map((call) => [call.at(-1) ?? '']);
      return mapOutcome(outcome, (after) => setVariable(after, '_', last));
    });
  }

  #assign({ name, index, isAdded, isList, values }: Assignment, words: WordReader, { variables }: ShellState): Values {
    const given: Values = isList
      ? joinLists(values.map((value) => words.readWords(value)))
      : values.flatMap((value) => words.readText(value)).map((text) => [text]);
    const before = variables.get(name) ?? [[]];
    if (index) return before.flatMap((items) => given.map((added) => [...items, ...added]));
    if (!isAdded) return given;
    if (isList) return before.flatMap((items) => given.map((added) => [...items, ...added]));
    return joinValues([before.map(([text = '']) => text), given.flat()]).map((text) => [text]);
  }

  /** Values handed to programs can name files and commands, too; the lists of folders with programs cannot. */
  #noteGiven(name: string, values: Values, run: Run): void {
    if (COMMAND_VARIABLE.test(name)) runTexts(values.flat(), run, this);
    else if (!/PATH$|^IFS$/.test(name)) {
      const given = values.flat().filter((value) => !isSystemProgram(value));
      for (const path of given) this.notes.addValue({ path, source: run.source }, run.state.folders);
    }
  }

  #redirect(redirects: readonly Redirect[], run: Run, follow: (run: Run) => Outcome): Outcome {
    let { input, output } = run;
    const written: { path: string; isAdded: boolean }[] = [];
    const words = this.#words(run);
    for (const { operator, stream, target, lines } of redirects) {
      if (lines) input = words.readText(lines);
      else if (operator === '<<<') input = words.readText(target);
      else {
        const paths = words.readWords(target).flat();
        if (/&$/.test(operator) && paths.every((path) => /^(?:\d+-?|-)$/.test(path))) continue;
        const isInput = operator === '<';
        for (const path of paths) {
          this.notes.addValue({ path, source: run.source, mayCreate: !isInput }, run.state.folders);
        }
        if (isInput) input = paths.flatMap((path) => readFile(run.state, path));
        else if (/^1?$/.test(stream)) {
          output = new Output();
          written.push(...paths.map((path) => ({ path, isAdded: operator.includes('>>') })));
        }
      }
    }
    const outcome = follow({ ...run, input, output });
    return mapOutcome(outcome, (state) =>
      written.reduce((next, { path, isAdded }) => writeFile(next, path, output.texts, isAdded), state),
    );
  }

  start = (words: readonly string[], run: Run): Outcome => {
    if (++this.#count > MAX_COMMANDS) throw new RangeError('Too many commands in one text');
    const [program = '', ...args] = words;
    if (!program) return unchanged(run);
    const body = this.#functions.get(program);
    if (body) return this.#call(body, [args], run);
    const name = programName(program);
    if (!isKnown(name) || /[*?]|\[.+\]/.test(name)) this.notes.doubts.add(run.source);
    noteProgramPath(this.notes, program, run.state.folders, run.source);

    if (READS_NUMBERS.test(words.join(' '))) this.#checkNumbers(args, run);
    const builtin = Object.hasOwn(BUILTINS, name) ? BUILTINS[name] : undefined;
    if (builtin) return builtin(args, run, this);
    // A script that the same text wrote before.
    const script = /\//.test(program) ? fileText(run.state, program) : undefined;
    if (script) return this.start(['bash', ...words], run);
    return this.#startProgram(name, args, run);
  };

  #startProgram(name: string, args: readonly string[], run: Run): Outcome {
    const { state, texts } = run;
    run.output.add(findOutput(name, args, run));
    const started = noteProgram(this.notes, {
      ...run,
      name,
      args,
      folders: state.folders,
      fileText: (path) => fileText(state, path),
    });
    let outcome = afterProgram(name, args, run, this);
    for (const { script, words = [], isInShell } of started) {
      const inner = words.every(isKnown) ? { ...run, texts: [...texts, words.join(' ')] } : run;
      const after = script === undefined ? this.start(words, inner) : this.runText(script, run);
      if (isInShell) outcome = after;
    }
    return outcome;
  }

  #call(body: Command, args: Values, run: Run): Outcome {
    if (++this.#depth > MAX_DEPTH) throw new RangeError('Too many calls in each other');
    this.#called.add(body);
    const frame: Frame = { kind: 'function' };
    this.#frames.push(frame);
    const outcome = this.#follow(body, { ...run, state: { ...run.state, args } });
    this.#frames.pop();
    this.#depth--;
    const after = joinOutcomes(outcome, { done: frame.left, failed: frame.left });
    return mapOutcome(after, (state) => ({ ...state, args: run.state.args }));
  }
}
