import { readOption, readOptions } from '../programs/arguments.ts';
import { readAnsiText } from '../syntax/ansi-text.ts';
import { readFile } from './files.ts';
import { type Builtin, type Run, type Shell, unchanged } from './run.ts';
import { fromInput, runApart } from './start-scripts.ts';
import { UNKNOWN } from './text-values.ts';

/** More lines than need to be told from each other. */
const MAX_LINES = 20;

/** The items of a list, or one that stands for all of a long one. */
const itemsOf = (texts: readonly string[], separator: RegExp | string): readonly string[] => {
  const items = texts.flatMap((text) => text.split(separator)).filter(Boolean);
  return items.length > MAX_LINES ? [UNKNOWN] : items;
};

const XARGS_OPTIONS = readOptions(
  '-a -d -E -I -J -L -n -P -R -s -S --arg-file --delimiter --max-lines --max-args --max-procs --max-chars --process-slot-var --replace=0',
);

/** What the options of `xargs` say: its command, what stands for an item there, where items end, and their file. */
function readXargs(args: readonly string[]) {
  let at = 0;
  let sign: string | undefined;
  let file: string | undefined;
  let end: string | undefined;
  for (; /^-./.test(args[at] ?? ''); at++) {
    const word = args[at] ?? '';
    const { option, value, following } = readOption(word, XARGS_OPTIONS);
    const given = value ?? args[at + 1] ?? '';
    if (option === '-I' || option === '-J') sign = given;
    if (option === '-i' || option === '--replace') sign = value ?? '{}';
    if (option === '-a' || option === '--arg-file') file = given;
    if (option === '-d' || option === '--delimiter') end = readAnsiText(given);
    if (/^-(?:[prtx]*0|-null$)/.test(word)) end = '\0';
    at += following;
  }
  return { command: at < args.length ? args.slice(at) : ['echo'], sign, file, end };
}

const withoutQuotes = (word: string) => word.replace(/^(["'])(.*)\1$/s, '$2');

/** `xargs` makes arguments of what it reads. */
export const startWithArguments: Builtin = (args, run, shell) => {
  const { command, sign, file, end } = readXargs(args);
  if (file) shell.notes.addValue({ path: file, source: run.source }, run.state.folders);
  const given = file ? readFile(run.state, file) : run.input;
  const input = given.length > 0 ? given : [UNKNOWN];
  const inner: Run = { ...run, input: [] };
  if (sign) {
    for (const item of itemsOf(input, end ?? '\n')) {
      shell.startProgram(
        command.map((word) => word.replaceAll(sign, () => item)),
        inner,
      );
    }
  } else {
    for (const text of input) {
      const words = end ? text.split(end) : text.split(/\s+/).map(withoutQuotes);
      shell.startProgram([...command, ...words.filter(Boolean)], inner);
    }
  }
  return unchanged(run);
};

const PARALLEL_OPTIONS = readOptions('-a -j -n -N -L -S -d -C -I --jobs --joblog --delay --timeout --results --colsep');

/** `parallel` joins its words with each item into a text for a shell. */
export const startParallel: Builtin = (args, run: Run, shell: Shell) => {
  let at = 0;
  while (/^-./.test(args[at] ?? '')) at += 1 + readOption(args[at] ?? '', PARALLEL_OPTIONS).following;
  const end = args.findIndex((word) => /^:::+\+?$/.test(word));
  const command = args.slice(at, end < 0 ? undefined : end).join(' ');
  const items = end < 0 ? itemsOf(run.input, /\n/) : args.slice(end + 1);
  const texts = items.map((item) => {
    if (!command) return item;
    return command.includes('{') ? command.replace(/\{[^\s}]*\}/g, () => item) : `${command} ${item}`;
  });
  return runApart(texts, fromInput(run), shell);
};
