import { readOption, readOptions } from '../programs/arguments.ts';
import { fileText } from './files.ts';
import { type Builtin, type Run, type Shell, unchanged } from './run.ts';
import { joinOutcomes, type Outcome } from './shell-state.ts';
import { UNKNOWN } from './text-values.ts';

/** Runs each text that it can be, one of which it will be. */
export function runTexts(texts: readonly string[], run: Run, shell: Shell): Outcome {
  const outcomes = texts.map((text) => shell.runText(text, run));
  return outcomes.length > 0 ? outcomes.reduce(joinOutcomes) : unchanged(run);
}

/** What happens in another process leaves this shell as it was. */
const runApart = (texts: readonly string[], run: Run, shell: Shell): Outcome => {
  runTexts(texts, run, shell);
  return unchanged(run);
};

const fromInput = (run: Run): Run => ({ ...run, source: run.inputSource ?? run.source, input: [] });

const SHELL_OPTIONS = readOptions('-o -O +o +O --rcfile --init-file');
const STDIN = /^(?:-|\/dev\/(?:stdin|fd\/0))$/;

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
  const [first, ...others] = args.slice(args[at] === '--' ? at + 1 : at);
  const inner: Run = { ...run, state: { ...run.state, args: [readsText ? others.slice(1) : others] } };
  if (readsText) return runApart(first ? [first] : [], inner, shell);
  if (readsInput || !first || STDIN.test(first)) return runApart(run.input, fromInput(inner), shell);
  shell.notes.addValue({ path: first, source: run.source }, run.state.folders);
  return runApart(fileText(run.state, first) ?? [], inner, shell);
};

/** PowerShell takes a text that nobody can read, too. */
export const startPowerShell: Builtin = (args, run, shell) => {
  if (args.some((word) => /^-e(?:c|nc\w*)?$/i.test(word))) shell.notes.doubts.add(run.source);
  return startShell(args, run, shell);
};

/** `at` and `crontab -` keep commands for later. */
export const readLater: Builtin = (_args, run, shell) => runApart(run.input, fromInput(run), shell);

/** `source file`: its commands run in this shell. */
export const runFile: Builtin = ([file = '', ...args], run, shell) => {
  if (STDIN.test(file)) return runTexts(run.input, fromInput(run), shell);
  shell.notes.addValue({ path: file, source: run.source }, run.state.folders);
  const state = args.length > 0 ? { ...run.state, args: [args] } : run.state;
  return runTexts(fileText(run.state, file) ?? [], { ...run, state }, shell);
};

export const runWords: Builtin = (args, run, shell) => shell.runText(args.join(' '), run);

/** `trap text EXIT` */
export const runLater: Builtin = (args, run, shell) => {
  const [text = '-'] = args.filter((word) => !/^-(?:-|[lp])$/.test(word));
  return runApart(text === '-' ? [] : [text], run, shell);
};

const XARGS_OPTIONS = readOptions(
  '-a -d -E -I -J -L -n -P -R -s -S --arg-file --delimiter --max-lines --max-args --max-procs --max-chars --process-slot-var --replace=0',
);
/** More lines than need to be told from each other. */
const MAX_LINES = 20;

/** `xargs` makes arguments of what it reads. */
export const startWithInput: Builtin = (args, run, shell) => {
  let at = 0;
  let sign = '';
  let { input } = run;
  for (; /^-./.test(args[at] ?? ''); at++) {
    const { option, value, following } = readOption(args[at] ?? '', XARGS_OPTIONS);
    const given = value ?? args[at + 1] ?? '';
    if (option === '-I' || option === '-J') sign = given;
    if (option === '-i' || option === '--replace') sign = value ?? '{}';
    if (option === '-a' || option === '--arg-file') {
      shell.notes.addValue({ path: given, source: run.source }, run.state.folders);
      input = fileText(run.state, given) ?? [UNKNOWN];
    }
    at += following;
  }
  const command = args.slice(at);
  const words = command.length > 0 ? command : ['echo'];
  const inner = { ...run, input: [] };
  for (const text of input) {
    const lines = text.split('\n').filter(Boolean);
    if (!sign) {
      const given = text.split(/[\s\0]+/).filter(Boolean);
      shell.start([...words, ...given.map((word) => word.replace(/^(["'])(.*)\1$/s, '$2'))], inner);
    } else {
      const items = lines.length > MAX_LINES ? [UNKNOWN] : lines;
      for (const line of items)
        shell.start(
          words.map((word) => word.replaceAll(sign, line)),
          inner,
        );
    }
  }
  return unchanged(run);
};

const PARALLEL_OPTIONS = readOptions('-a -j -n -N -L -S -d -C -I --jobs --joblog --delay --timeout --results --colsep');

/** `parallel` joins its words and what it reads into texts for a shell. */
export const startParallel: Builtin = (args, run, shell) => {
  let at = 0;
  while (/^-./.test(args[at] ?? '')) at += 1 + readOption(args[at] ?? '', PARALLEL_OPTIONS).following;
  const end = args.findIndex((word) => /^:::+\+?$/.test(word));
  const command = args.slice(at, end < 0 ? undefined : end).join(' ');
  const lines = run.input.flatMap((text) => text.split('\n').filter(Boolean));
  const items = end < 0 ? lines : args.slice(end + 1);
  const texts = items.map((item) => {
    if (!command) return item;
    return command.includes('{') ? command.replace(/\{[^\s}]*\}/g, () => item) : `${command} ${item}`;
  });
  return runApart(texts.length > MAX_LINES ? [`${command} ${UNKNOWN}`] : texts, fromInput(run), shell);
};
