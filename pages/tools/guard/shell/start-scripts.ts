import { readOption, readOptions, STDIN } from '../programs/arguments.ts';
import { fileText } from './files.ts';
import { type Builtin, type Run, type Shell, unchanged } from './run.ts';
import { joinOutcomes, type Outcome, setVariable } from './shell-state.ts';

/** Runs each text that it can be, one of which it will be. */
export function runTexts(texts: readonly string[], run: Run, shell: Shell): Outcome {
  const outcomes = texts.map((text) => shell.runText(text, run));
  return outcomes.length > 0 ? outcomes.reduce(joinOutcomes) : unchanged(run);
}

/** What happens in another process leaves this shell as it was. */
export const runApart = (texts: readonly string[], run: Run, shell: Shell): Outcome => {
  runTexts(texts, run, shell);
  return unchanged(run);
};

export const fromInput = (run: Run): Run => ({ ...run, source: run.inputSource ?? run.source, input: [] });

/** What stands in a file that is run, as far as the same text wrote it. */
function textOfScript(path: string, { source, state }: Run, { notes }: Shell): readonly string[] {
  notes.addValue({ path, source }, state.folders);
  const texts = fileText(state, path);
  if (!texts) notes.addScript(path, state.folders);
  return texts ?? [];
}

const SHELL_OPTIONS = readOptions('-o -O +o +O --rcfile --init-file');

/** `bash -c text`, `bash file`, or a shell that reads commands from its input. */
export const startShell: Builtin = (args, run, shell) => {
  let readsText = false;
  let readsInput = false;
  let at = 0;
  for (; /^[-+]./.test(args[at] ?? ''); at++) {
    const word = args[at] ?? '';
    if (/^--(?:version|help)$/.test(word)) return unchanged(run);
    if (/^-(?:\w*c|-command|Command)$/i.test(word)) readsText = true;
    if (/^-\w*s/.test(word)) readsInput = true;
    if (word === '--') break;
    at += readOption(word, SHELL_OPTIONS).following;
  }
  const given = args.slice(args[at] === '--' ? at + 1 : at);
  const [first] = given;
  // `$0` and what follows it: behind a text, a file, or the options of a shell that reads its input.
  const [name = 'bash', ...rest] = readsText ? given.slice(1) : readsInput ? ['bash', ...given] : given;
  // It knows only the functions that were exported.
  const functions = new Map([...run.state.functions].map(([own, bodies]) => [own, [...bodies, undefined]]));
  const state = { ...setVariable(run.state, '0', [[name]]), functions, args: [rest] };
  const inner: Run = { ...run, state };
  // PowerShell takes a "-" there for its input.
  if (readsText && first !== '-') return runApart(first ? [first] : [], inner, shell);
  if (readsInput || !first || STDIN.test(first)) return runApart(run.input, fromInput(inner), shell);
  return runApart(textOfScript(first, run, shell), inner, shell);
};

/** PowerShell takes a text that nobody can read, too. */
export const startPowerShell: Builtin = (args, run, shell) => {
  if (args.some((word) => /^-e(?:c|nc\w*)?$/i.test(word))) shell.notes.doubts.add(run.source);
  return startShell(args, run, shell);
};

/** In the lines of a `crontab` the time stands first. */
const TIME = /^[ \t]*(?:@\w+[ \t]+|(?=[\d*])(?:\S+[ \t]+){5})/gm;

/** `at` and `crontab` keep commands for later. */
export const readLater: Builtin = (args, run, shell) => {
  const texts = [...run.input, ...args.flatMap((file) => fileText(run.state, file) ?? [])];
  return runApart(
    texts.map((text) => text.replace(TIME, '')),
    fromInput(run),
    shell,
  );
};

/** `source file`: its commands run in this shell. */
export const runFile: Builtin = ([file = '', ...args], run, shell) => {
  if (STDIN.test(file)) return runTexts(run.input, fromInput(run), shell);
  const state = args.length > 0 ? { ...run.state, args: [args] } : run.state;
  return runTexts(textOfScript(file, run, shell), { ...run, state }, shell);
};

export const runWords: Builtin = (args, run, shell) => shell.runText(args.join(' '), run);

/** `trap text EXIT` */
export const runLater: Builtin = (args, run, shell) => {
  const [text = '-'] = args.filter((word) => !/^-(?:-|[lp])$/.test(word));
  return runApart(text === '-' ? [] : [text], run, shell);
};
