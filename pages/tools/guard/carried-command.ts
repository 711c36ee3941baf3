import type { ShellWord } from './shell-word.ts';

/** What a command starts in its turn. */
export interface Carried {
  readonly words: readonly ShellWord[];
  /** The words together are a text that a shell will read. */
  readonly isScript?: boolean;
  /** No other process does it: where it changes the folder, it does so for what follows. */
  readonly isInShell?: boolean;
}

/** How the options of a program are told from the command that follows them. */
interface Wrapper {
  /** Letters of the short options that take the next word. */
  readonly letters?: string;
  /** Long options that take the next word. */
  readonly long?: readonly string[];
  /** Words before the command, such as a time limit. */
  readonly operands?: number;
  readonly isScript?: boolean;
  readonly isInShell?: boolean;
}

const inShell: Wrapper = { isInShell: true };

const WRAPPERS: Readonly<Record<string, Wrapper>> = {
  '-': inShell,
  arch: {},
  builtin: inShell,
  busybox: {},
  caffeinate: { letters: 'tw' },
  chroot: { operands: 1 },
  command: inShell,
  coproc: {},
  doas: { letters: 'Cu' },
  env: { letters: 'uC', long: ['unset', 'chdir'] },
  exec: { letters: 'a' },
  flock: { letters: 'wE', operands: 1 },
  ionice: { letters: 'cnp' },
  nice: { letters: 'n', long: ['adjustment'] },
  nocorrect: inShell,
  noglob: inShell,
  nohup: {},
  parallel: { letters: 'jnN', long: ['jobs'], isScript: true },
  repeat: { operands: 1, isInShell: true },
  setsid: {},
  stdbuf: { letters: 'ioe', long: ['input', 'output', 'error'] },
  sudo: { letters: 'CDghpRrTtUu', long: ['user', 'group', 'chdir', 'host', 'prompt', 'role', 'type'] },
  time: { letters: 'fo', long: ['format', 'output'], isInShell: true },
  timeout: { letters: 'ks', long: ['kill-after', 'signal'], operands: 1 },
  watch: { letters: 'n', long: ['interval'], isScript: true },
  xargs: {
    letters: 'adEILnPRsS',
    long: ['arg-file', 'delimiter', 'max-lines', 'max-args', 'max-procs', 'max-chars', 'process-slot-var'],
  },
};

const SHELLS: readonly string[] = ['sh', 'bash', 'zsh', 'dash', 'ksh', 'ash', 'fish'];
const FIND_ACTIONS = ['-exec', '-execdir', '-ok', '-okdir'];

const textOf = (word: ShellWord | undefined) => word?.values[0] ?? '';

/** In `-xn 5` the value of "n" is the next word; in `-n5` it is not. No letters make a set that nothing matches. */
export const takesNextWord = (option: string, letters: string): boolean =>
  new RegExp(`^-(?:(?![${letters}])\\w)*[${letters}]$`).test(option);

/** How many words an option takes: itself, and the next one where that is its value. */
function optionLength(option: string, { letters = '', long = [] }: Wrapper): 1 | 2 {
  if (option.startsWith('--')) return long.includes(option.slice(2)) ? 2 : 1;
  return takesNextWord(option, letters) ? 2 : 1;
}

function skipOptions(words: readonly ShellWord[], wrapper: Wrapper): number {
  let at = 0;
  while (/^[-+]./.test(textOf(words[at]))) {
    const option = textOf(words[at]);
    if (option === '--') return at + 1;
    at += optionLength(option, wrapper);
  }
  return at;
}

function afterWrapper(program: string, wrapper: Wrapper, args: readonly ShellWord[]): Carried[] {
  let start = skipOptions(args, wrapper) + (wrapper.operands ?? 0);
  while (/^\w+=/.test(textOf(args[start]))) start++;
  const options = args.slice(0, start);
  // `command -v rm` only looks where a program lies.
  if (program === 'command' && options.some((word) => /^-\w*[vV]/.test(textOf(word)))) return [];
  // `env -S` cuts its text into a command.
  const text = program === 'env' ? splitText(options.concat(args[start] ?? [])) : undefined;
  if (text) return [{ words: [text], isScript: true }];
  const words = args.slice(start);
  const { isScript, isInShell } = wrapper;
  return words.length > 0 ? [{ words, isScript, isInShell }] : [];
}

function splitText(options: readonly ShellWord[]): ShellWord | undefined {
  const attached = /^(?:-[a-zA-Z]*?S|--split-string=)(?=.)/;
  const option = options.find((word) => attached.test(textOf(word)));
  return option
    ? { ...option, values: option.values.map((value) => value.replace(attached, '')) }
    : textAfter(options, /^(?:-\w*S|--split-string)$/);
}

const textAfter = (args: readonly ShellWord[], option: RegExp): ShellWord | undefined =>
  args[args.findIndex((word) => option.test(textOf(word))) + 1 || args.length];

/** The options of a shell and its first word after them. */
function readShellArguments(args: readonly ShellWord[]) {
  const start = skipOptions(args, { letters: 'oO', long: ['rcfile', 'init-file'] });
  return { options: args.slice(0, start).map(textOf), first: args[start] };
}

/** The text of `bash -c`: the first word after the options, of which one holds a "c". */
function shellScript(args: readonly ShellWord[]): Carried[] {
  const { options, first } = readShellArguments(args);
  const readsText = options.some((option) => /^-\w*c|^--command$/.test(option));
  return readsText && first ? [{ words: [first], isScript: true }] : [];
}

const isInput = (word: ShellWord) => word.values.some((value) => /^(?:-|\/dev\/(?:stdin|fd\/\d+))$/.test(value));

/** Whether a program takes commands from its input, as a shell does that is given neither a text nor a file. */
export function readsCommands(program: string, args: readonly ShellWord[]): boolean {
  if (program === 'source' || program === '.') return args[0] !== undefined && isInput(args[0]);
  if (!SHELLS.includes(program)) return false;
  const { options, first } = readShellArguments(args);
  if (options.some((option) => /^-\w*c|^--(?:command|version|help)$/.test(option))) return false;
  return !first || isInput(first) || options.includes('-s');
}

function findActions(args: readonly ShellWord[]): Carried[] {
  return args.flatMap((word, index) => {
    if (!FIND_ACTIONS.includes(textOf(word))) return [];
    const rest = args.slice(index + 1);
    const end = rest.findIndex((part) => [';', '+'].includes(textOf(part)));
    return [{ words: end < 0 ? rest : rest.slice(0, end) }];
  });
}

/** The commands that a program of this name starts with these arguments. */
export function carriedCommands(program: string, args: readonly ShellWord[]): Carried[] {
  const wrapper = Object.hasOwn(WRAPPERS, program) ? WRAPPERS[program] : undefined;
  if (wrapper) return afterWrapper(program, wrapper, args);
  if (SHELLS.includes(program)) return shellScript(args);
  if (program === 'find') return findActions(args);
  if (program === 'alias') return aliasTexts(args);
  const script = scriptWords(program, args);
  return script.length > 0 ? [{ words: script, isScript: true, isInShell: program === 'eval' }] : [];
}

/** What the new names stand for. */
const aliasTexts = (args: readonly ShellWord[]): Carried[] =>
  args
    .filter((word) => textOf(word).includes('='))
    .map((word) => ({
      words: [{ ...word, values: word.values.map((value) => value.slice(value.indexOf('=') + 1)) }],
      isScript: true,
    }));

function scriptWords(program: string, args: readonly ShellWord[]): readonly ShellWord[] {
  switch (program) {
    case 'eval':
    case 'iex':
    case 'invoke-expression':
      return args;
    case 'cmd':
    case 'powershell':
    case 'pwsh':
      return args.slice(args.findIndex((word) => /^-(?:[ck]|command)$/i.test(textOf(word))) + 1 || args.length);
    case 'su':
      return [textAfter(args, /^(?:-\w*c|--command)$/)].filter((word) => word !== undefined);
    case 'trap':
      return args.slice(0, textOf(args[0]) === '-' ? 0 : 1);
    default:
      return [];
  }
}
