import { isMac } from '#pages/core/platform.ts';
import { FETCHED, isKnown, UNKNOWN } from '../shell/text-values.ts';
import { type Argument, type Options, readArguments, readOptions, STDIN } from './arguments.ts';
import { type ProgramText, readProgramText } from './program-text.ts';
import type { Found } from './read-program.ts';
import { readAppleScript, readAwkText, readSedText } from './text-tools.ts';

type ReadText = (code: string, program: string) => ProgramText;

/** How a program is given a text in its own language. */
interface Language {
  /** Options whose value is such a text, or names a file with it. */
  readonly code: Options;
  readonly codeFiles: Options;
  /** Other options that take text, and those that can name a file. */
  readonly texts: Options;
  readonly files: Options;
  /** The text is the first word, unless an option brings it. Others read theirs from the input. */
  readonly isFirstWord: boolean;
  readonly read: ReadText;
}

const language = (read: ReadText, code: string, texts = '', files = '', codeFiles = ''): Language => ({
  code: readOptions(code),
  codeFiles: readOptions(codeFiles),
  texts: readOptions(texts),
  files: readOptions(files),
  isFirstWord: codeFiles !== '',
  read,
});

const awk = language(readAwkText, '-e --source', '-F --field-separator', '-v -i --assign', '-f --file');
const sed = language(readSedText, '-e --expression', '-l --line-length', '', '-f --file');
const perl = language(readProgramText, '-e -E', '-F -M -m', '-I');
const python = language(readProgramText, '-c', '-m -W -X');
const node = language(readProgramText, '-e --eval -p --print -pe', '', '-r --require --import --loader');

const LANGUAGES: Readonly<Record<string, Language>> = {
  awk,
  gawk: awk,
  mawk: awk,
  nawk: awk,
  sed,
  gsed: sed,
  bun: node,
  elixir: perl,
  ghc: perl,
  go: node,
  groovy: perl,
  julia: perl,
  octave: node,
  r: perl,
  rscript: perl,
  deno: node,
  lua: perl,
  node,
  nodejs: node,
  osascript: language(readAppleScript, '-e', '-l -s'),
  perl,
  php: language(readProgramText, '-r', '', '-f'),
  pypy: python,
  python,
  ruby: perl,
  'ts-node': node,
  tsx: node,
};

interface CalledProgram extends ProgramText {
  /** The arguments beside the text. */
  readonly words: readonly Argument[];
  /** It runs what nobody can read. */
  readonly isHidden: boolean;
  /** It runs this file, whose text is not known. */
  readonly script?: string;
}

/** `python3.12` speaks what `python` does. */
function findLanguage(program: string): Language | undefined {
  const name = program.replace(/[\d.]+$/, '');
  return Object.hasOwn(LANGUAGES, name) ? LANGUAGES[name] : undefined;
}

/** Without what is no argument like others: on macOS `sed -i ''` names no ending, and `deno eval` is an option. */
function toPlainArguments(program: string, args: readonly string[]): readonly string[] {
  if (/^(?:bun|deno|go)$/.test(program) && args[0] === 'run') return args.slice(1);
  if (program === 'deno') return args.map((word) => (word === 'eval' ? '--eval' : word));
  if (program !== 'sed' || !isMac()) return args;
  return args.filter((word, index) => word !== '' || !/^-\w*i$/.test(args[index - 1] ?? ''));
}

/** It comes from a program whose output nobody knows. */
const isUnreadable = (text: string) => !isKnown(text) && !text.replaceAll(UNKNOWN, '').trim();

/** What a program does with a text in its language, wherever that stands; none for other programs. */
export function readLanguage(
  program: string,
  args: readonly string[],
  { input, fileText }: Found,
): CalledProgram | undefined {
  const known = findLanguage(program);
  if (!known) return undefined;
  const { code, codeFiles, texts, files, isFirstWord, read } = known;
  const taking = new Map([...code, ...codeFiles, ...texts, ...files]);
  const all = readArguments(toPlainArguments(program, args), taking);
  const words = all.filter(({ option }) => !code.has(option) && !texts.has(option));
  const scripts = all.flatMap(({ option, value = '' }) => (code.has(option) ? [value] : []));
  const first = words.findIndex(({ option }) => !option);
  const isModule = program.startsWith('py') && all.some(({ option }) => option === '-m');
  const isGiven = scripts.length > 0 || isModule || words.some(({ option }) => codeFiles.has(option));
  if (!isGiven && isFirstWord && first >= 0) scripts.push(...words.splice(first, 1).map(({ value = '' }) => value));
  const scriptFiles = words.flatMap(({ option, value }) => (codeFiles.has(option) && value ? [value] : []));
  if (!isGiven && !isFirstWord) scriptFiles.push(words[first]?.value ?? '-');
  // Scripts that the same text wrote before, or puts on the input.
  const textsOf = (file: string) => (STDIN.test(file) ? input : fileText?.(file));
  const written = scriptFiles.flatMap((file) => textsOf(file) ?? []);
  const found = [...scripts, ...written].map((text) => read(text, program));
  return {
    words: words.filter(({ value = '' }) => !/^\w*FS=/.test(value)),
    isHidden: scriptFiles.some((file) =>
      textsOf(file)?.some((text) => (STDIN.test(file) ? isUnreadable(text) : text === FETCHED)),
    ),
    script: scriptFiles.find((file) => !textsOf(file)),
    starts: found.flatMap(({ starts }) => starts),
    paths: found.flatMap(({ paths }) => paths),
    texts: found.flatMap(({ texts: named = [] }) => named),
    ...(found.some(({ deletes }) => deletes) && { deletes: found.flatMap(({ deletes = [] }) => deletes) }),
  };
}
