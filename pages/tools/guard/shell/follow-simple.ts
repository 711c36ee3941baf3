import { isSystemProgram } from '../programs/named-paths.ts';
import { COMMAND_VARIABLE } from '../programs/told-commands.ts';
import type { Assignment, Command, Redirect, SimpleCommand, Word } from '../syntax/shell-syntax.ts';
import { readFile, writeFile } from './files.ts';
import { checkNumbers } from './numbers.ts';
import { Output } from './outputs.ts';
import type { Run } from './run.ts';
import type { ShellProcess } from './shell-process.ts';
import { joinOutcomes, mapOutcome, type Outcome, setVariable, type ShellState, type Values } from './shell-state.ts';
import { runTexts } from './start-scripts.ts';
import { isKnown, joinLists, joinValues, UNKNOWN } from './text-values.ts';
import { WordReader } from './word-reader.ts';

const isDeclaration = ({ words }: SimpleCommand) =>
  /^(?:declare|export|local|readonly|typeset)$/.test(words[0]?.source ?? '');
/** Lists of folders with programs, and separators. */
const NO_PATH_VARIABLE = /PATH$|^IFS$/;

/** Of `$(<file)` the file. */
function readInputFile(script: Command): Word | undefined {
  const [step] = script.type === 'sequence' && script.steps.length === 1 ? script.steps : [];
  if (step?.command.type !== 'simple' || step.command.words.length > 0) return undefined;
  return step.command.redirects.find(({ operator }) => operator === '<')?.target;
}

/** What reading a word changes goes into `changed`. */
export function wordsOf(
  shell: ShellProcess,
  run: Run,
  changed: { state: ShellState } = { state: run.state },
): WordReader {
  const gather = (script: Command, input = run.input): readonly string[] => {
    const output = new Output();
    shell.follow(script, { ...run, state: changed.state, input, output });
    return output.texts;
  };
  return new WordReader({
    home: shell.home,
    isZsh: shell.isZsh,
    shell: changed,
    readOutput: (script) => {
      const file = readInputFile(script);
      const texts = gather(script);
      return file
        ? wordsOf(shell, run)
            .readText(file)
            .flatMap((path) => readFile(changed.state, path))
        : texts;
    },
    openProcess: (script) => {
      const path = shell.nextStream();
      changed.state = writeFile(changed.state, path, gather(script, [UNKNOWN]));
      return path;
    },
    readNumber: (text) => readNumber(shell, text, run),
    doubt: () => shell.notes.doubts.add(run.source),
  });
}

export function readNumber(shell: ShellProcess, text: Word, run: Run): void {
  checkNumbers([text.source, ...wordsOf(shell, run).readText(text)], run, shell.notes.doubts);
}

export function followSimple(shell: ShellProcess, command: SimpleCommand, run: Run): Outcome {
  const { source } = command;
  const text = command.words.map((word) => word.source).join(' ');
  const texts = /[$`%]/.test(text) ? run.texts : [...run.texts, text];
  return redirect(shell, command.redirects, { ...run, source, texts }, (inner) => {
    const changed = { state: inner.state };
    const words = wordsOf(shell, inner, changed);
    const calls = joinLists(command.words.map((word) => words.readWords(word)));
    const { variables } = changed.state;
    assignAll(shell, command, words, inner, changed);
    const { state } = changed;
    if (command.words.length === 0) return { done: state };
    // One of them will run, and put out its text.
    const outputs = calls.map(() => new Output());
    const outcome = calls
      .map((call, index) => shell.start(call, { ...inner, state, output: outputs[index] ?? inner.output }))
      .reduce(joinOutcomes);
    inner.output.add(outputs.flatMap(({ texts: found }) => found));
    // In front of a command an assignment holds for that command only.
    const passing = isDeclaration(command) ? [] : command.assignments.map(({ name }) => name);
    const last = calls.map((call) => [call.at(-1) ?? '']);
    return mapOutcome(outcome, (after) =>
      passing.reduce((next, name) => setVariable(next, name, variables.get(name)), setVariable(after, '_', last)),
    );
  });
}

function assignAll(
  shell: ShellProcess,
  command: SimpleCommand,
  reader: WordReader,
  run: Run,
  changed: { state: ShellState },
): void {
  const { assignments, words } = command;
  const isDeclared = isDeclaration(command);
  // `declare -n name=other`: what is done to the one is done to the other.
  const isReference = isDeclared && words.some(({ source }) => /^-\w*n/.test(source));
  for (const assignment of assignments) {
    const { name, index } = assignment;
    if (index) reader.readText(index);
    const values = isReference ? [[UNKNOWN]] : valuesOf(assignment, reader, changed.state);
    if (isDeclared) checkNumbers(values.flat(), run, shell.notes.doubts);
    changed.state = setVariable(changed.state, name, values);
    if (COMMAND_VARIABLE.test(name)) runTexts(values.flat().filter(isKnown), run, shell);
    else if (words.length > 0 && !NO_PATH_VARIABLE.test(name)) noteGiven(shell, values.flat(), run);
  }
}

function valuesOf(
  { name, index, isAdded, isList, values }: Assignment,
  reader: WordReader,
  { variables }: ShellState,
): Values {
  const given: Values = isList
    ? joinLists(values.map((value) => reader.readWords(value)))
    : values.flatMap((value) => reader.readText(value)).map((text) => [text]);
  if (!index && !isAdded) return given;
  const before = variables.get(name) ?? [[]];
  if (index || isList) return before.flatMap((items) => given.map((added) => [...items, ...added]));
  return joinValues([before.map(([text = '']) => text), given.flat()]).map((text) => [text]);
}

/** Values handed to programs can name files. */
function noteGiven(shell: ShellProcess, values: readonly string[], { source, state }: Run): void {
  for (const path of values) if (!isSystemProgram(path)) shell.notes.addValue({ path, source }, state.folders);
}

/** Follows a command with its input and output led elsewhere. */
export function redirect(
  shell: ShellProcess,
  redirects: readonly Redirect[],
  run: Run,
  follow: (run: Run) => Outcome,
): Outcome {
  const { source, state } = run;
  let { input, output } = run;
  const written: { path: string; isAdded: boolean }[] = [];
  const words = wordsOf(shell, run);
  for (const { operator, stream, target, lines } of redirects) {
    const text = operator === '<<<' ? target : lines;
    const paths = text ? [] : words.readWords(target).flat();
    if (text) input = words.readText(text);
    // Another stream, not a file.
    else if (operator.endsWith('&') && paths.every((path) => /^(?:\d+-?|-)$/.test(path))) continue;
    const isInput = operator === '<';
    for (const path of paths) shell.notes.addValue({ path, source, mayCreate: !isInput }, state.folders);
    if (isInput) input = paths.flatMap((path) => readFile(state, path));
    else if (!text && /^1?$/.test(stream)) {
      output = new Output();
      written.push(...paths.map((path) => ({ path, isAdded: operator.includes('>>') })));
    }
  }
  const outcome = follow({ ...run, input, output });
  // Where the file cannot be opened, nothing is run.
  const mayFail = written.some(({ path }) => !path.startsWith('/dev/'));
  return mapOutcome(mayFail ? joinOutcomes(outcome, { failed: state }) : outcome, (after) =>
    written.reduce((next, { path, isAdded }) => writeFile(next, path, output.texts, isAdded), after),
  );
}
