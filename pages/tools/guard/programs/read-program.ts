import { type Argument, isOption, readArguments, readOptions } from './arguments.ts';
import { type Deed, findDeed } from './deeds.ts';
import { ownArguments } from './elsewhere.ts';
import { readLanguage } from './languages.ts';
import { isSystemProgram } from './named-paths.ts';
import { findManual, type Manual, mayCreate } from './manuals.ts';
import type { Started } from './runners.ts';
import { findTold } from './told-commands.ts';

/** A word that can name a file or folder. */
export interface NamedWord {
  readonly value: string;
  /** The program can make what is not there yet. */
  readonly mayCreate: boolean;
  /** It may be no path at all, and is one only where it names something. */
  readonly isText?: boolean;
}

/** What a program finds when it starts, as far as the text tells. */
export interface Found {
  readonly input: readonly string[];
  /** What the text itself wrote into a file. */
  readonly fileText?: (path: string) => readonly string[] | undefined;
  readonly isWindows?: boolean;
}

/** What a program does with its arguments, as far as the user may want to be asked about it. */
export interface ProgramUse {
  readonly names: readonly NamedWord[];
  readonly deed?: Deed;
  readonly starts: readonly Started[];
  /** It runs what nobody can read. */
  readonly isHidden: boolean;
  /** It runs this file, whose text is not known. */
  readonly script?: string;
}

/** Tests of `find` that take a file; all others take a pattern or a number. */
const FILE_TEST = /^-(?:newer\w*|[ac]newer|samefile|fprint\w*|fls|files0-from)$/;

function findWords(args: readonly string[]): Argument[] {
  const end = args.findIndex((word) => /^(?:-(?![HLPOD]).|[(!])/.test(word));
  const roots = end < 0 ? args : args.slice(0, end);
  const files = args.filter((_word, index) => FILE_TEST.test(args[index - 1] ?? ''));
  return [...roots, ...files].map((value) => ({ option: '', value }));
}

/** In a test only those words are paths that it looks for; the others are compared. */
const testWords = (args: readonly string[]): Argument[] =>
  args
    .filter((word, index) => {
      if (isSystemProgram(word)) return false;
      const isCompared = /^-(?:[no]t|ef)$/.test(args[index + 1] ?? '') || /^-(?:[no]t|ef)$/.test(args[index - 1] ?? '');
      return isCompared || /^-[a-mp-uw-yGLNOS]$/.test(args[index - 1] ?? '');
    })
    .map((value) => ({ option: '', value }));

/** The target of a link is seen from where the link lies. */
function linkWords(args: readonly string[]): Argument[] {
  const words = readArguments(args, readOptions('-S --suffix')).filter(({ option }) => !option);
  const place = words.at(-1)?.value ?? '';
  const isSymbolic = args.some((word) => /^-\w*s|^--sym/.test(word));
  if (!isSymbolic || words.length < 2) return words;
  const folder = place.endsWith('/') ? place : place.slice(0, place.lastIndexOf('/') + 1);
  return words.map(({ option, value = '' }, index) =>
    index === words.length - 1 || /^[/~]/.test(value) ? { option, value } : { option, value: folder + value },
  );
}

/** Even where text is expected, a file can bring it: `@file`, `name=@file`. */
const BROUGHT_BY_FILE = /^[\w-]*=?[@<]/;

const NAMES_OPTION = /^(?:-T|-@|--(?:files-from|files0-from|pathspec-from-file))(?:=(.*))?$/;

/** Some programs read from their input, or from a file, which files they take. */
function namesOnInput(program: string, args: readonly string[], { input, fileText }: Found): string[] {
  const option = args.findIndex((word) => NAMES_OPTION.test(word));
  if (option < 0 && program !== 'cpio' && program !== 'pax') return [];
  const file = NAMES_OPTION.exec(args[option] ?? '')?.[1] ?? args[option + 1] ?? '-';
  return (fileText?.(file) ?? input).flatMap((text) => text.split(/[\n\0]/)).filter(Boolean);
}

function otherWords(args: readonly string[], manual: Manual): Argument[] {
  const texts = readOptions(manual.texts);
  const patterns = readOptions(manual.patterns);
  const words = readArguments(args, new Map([...texts, ...readOptions(manual.files)]));
  let operands = words.some(({ option }) => isOption(option, patterns)) ? 0 : (manual.operands ?? 0);
  return words.filter(({ option, value = '' }) =>
    option ? !texts.has(option) || BROUGHT_BY_FILE.test(value) : operands-- <= 0,
  );
}

function nameWords(program: string, args: readonly string[], isWindows = false): Argument[] {
  switch (program) {
    case 'find':
    case 'gfind':
      return findWords(args);
    case 'test':
    case '[':
    case '[[':
      return testWords(args);
    case 'ln':
      return linkWords(args);
    default:
      return otherWords(args, findManual(program, args, isWindows));
  }
}

/** Their own commands name files: `r ~/a.txt`. */
const HAS_OWN_COMMANDS = /^(?:ed|ex|n?vim?|s?ftp|gnuplot)$/;
const IS_DATABASE = /^(?:duckdb|sqlite3?|psql|mysql|mariadb)$/;
/** Where a database uses files: `.import /data/a.csv t`, `from '/data/a.csv'`, `read_csv('~/a.csv')`. Other paths are data. */
const FILE_COMMANDS =
  /(?:^|\s)[.\\][a-z.][^\n]*|\b(?:from|to|(?:in|out|dump)file|attach|database|source|tee)\s+['"]?[~/.][^\s'"]+|(?:read|write|load|scan|file|glob|import|ls_dir)\w{0,20}\s*\([\s[]*['"][^'"]+/gim;
const FAR_PATH = /(?<![\w:./~-])(?:~|\.\.|\/[^\s/'"();,]+)\/[^\s'"();,]+/g;

function findFarPaths(program: string, texts: readonly string[]): string[] {
  const commands = IS_DATABASE.test(program) ? texts.flatMap((text) => text.match(FILE_COMMANDS) ?? []) : texts;
  return IS_DATABASE.test(program) || HAS_OWN_COMMANDS.test(program)
    ? commands.flatMap((command) => command.match(FAR_PATH) ?? [])
    : [];
}

/** Reads the arguments of a program. */
export function readProgram(program: string, args: readonly string[], found: Found): ProgramUse {
  const { input, fileText, isWindows } = found;
  const own = ownArguments(program, args);
  const text = readLanguage(program, own, found);
  const words = text ? text.words : nameWords(program, own, isWindows);
  const named = words.flatMap(({ option, value }) => (value ? [{ value, mayCreate: mayCreate(program, option) }] : []));
  const deletes = text?.deletes;
  // `make -f file`, `expect file`, where the same text wrote the file before.
  const told = [...input, ...own.flatMap((word) => fileText?.(word) ?? [])];
  const farPaths = findFarPaths(program, [...own, ...told]);
  return {
    names: [
      ...named,
      ...[...(text?.paths ?? []), ...(deletes ?? []), ...namesOnInput(program, own, found)].map((value) => ({
        value,
        mayCreate: true,
      })),
      ...[...(text?.texts ?? []), ...farPaths].map((value) => ({ value, mayCreate: false, isText: true })),
    ],
    deed: deletes ? { name: 'rm', kind: 'FILE_DELETION', targets: deletes } : findDeed(program, own, isWindows),
    isHidden: text?.isHidden ?? false,
    script: text?.script,
    starts: [...findTold(program, own, told), ...(text?.starts ?? [])],
  };
}
