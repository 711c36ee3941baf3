import { isMac } from '#pages/core/platform.ts';
import { takesNextWord } from './carried-command.ts';
import { isFixed, type ShellWord, UNKNOWN } from './shell-word.ts';

/** What a program takes as plain text: separators, and patterns such as `/^#/d`, which look like paths. */
interface TextArguments {
  /** Letters of the options whose value is text. */
  readonly letters: string;
  /** How many of the first words are text; none where an option brings the pattern. */
  readonly operands: number;
}

/** Long options can be shortened, but not so far that they could be others. */
const PATTERN_OPTION = /^(?:-\w*[ef]|--(?:exp|reg|fi(?:les?)?(?:=|$)))/;
const search: TextArguments = { letters: 'eABCm', operands: 1 };
const edit: TextArguments = { letters: 'e', operands: 1 };
const awk: TextArguments = { letters: 'Fv', operands: 1 };

const TEXT_ARGUMENTS: Readonly<Record<string, TextArguments>> = {
  grep: search,
  egrep: search,
  fgrep: search,
  rg: { letters: 'eABCmgtTjMr', operands: 1 },
  sed: edit,
  gsed: edit,
  awk,
  gawk: awk,
  mawk: awk,
  jq: { letters: '', operands: 1 },
  yq: { letters: '', operands: 1 },
  perl: { letters: 'eE', operands: 0 },
  tr: { letters: '', operands: 2 },
  cut: { letters: 'd', operands: 0 },
  sort: { letters: 't', operands: 0 },
};

/** The words of a command that can name a path. */
export function pathWords(program: string, args: readonly ShellWord[]): readonly ShellWord[] {
  const texts = Object.hasOwn(TEXT_ARGUMENTS, program) ? TEXT_ARGUMENTS[program] : undefined;
  if (!texts) return args;
  // On macOS `sed -i ''` names no ending for a copy, and the pattern is yet to come.
  const isEnding = (index: number) =>
    program === 'sed' && isMac() && /^-\w*i$/.test(args[index - 1]?.values[0] ?? '') && args[index]?.values[0] === '';
  const bringsPattern = args.some(({ values: [value = ''] }) => PATTERN_OPTION.test(value));
  let operands = bringsPattern ? 0 : texts.operands;
  let isText = false;
  return args.filter(({ values }, index) => {
    const [value = ''] = values;
    if (isEnding(index)) return false;
    // Several values can be several words, of which only the first is text.
    const isOneWord = values.length === 1;
    if (isText) {
      isText = false;
      return !isOneWord;
    }
    if (/^-\w/.test(value)) {
      isText = takesNextWord(value, texts.letters);
      return !new RegExp(`^-\\w*[${texts.letters}]`).test(value);
    }
    return value.startsWith('-') || operands-- <= 0 || !isOneWord;
  });
}

/** Devices that hold nothing of the user's. */
const HARMLESS_DEVICE = /^\/dev\/(?:null|zero|full|u?random|stdin|stdout|stderr|tty|fd\/\d+)$/;

/** Up to the folder that the text still names, where the rest is left to the run. */
export function fixedPart(path: string): string {
  const start = path.indexOf(UNKNOWN);
  if (start < 0) return path;
  // Behind a part that is not known, ".." leads nobody knows where.
  if (start > 0 && /(?:^|[\\/])\.\.(?:[\\/]|$)/.test(path.slice(start))) return path.replaceAll(UNKNOWN, '{}');
  return path.slice(0, path.slice(0, start).lastIndexOf('/') + 1);
}

/** More assignments than a line has that a person wrote. */
const MAX_ASSIGNMENTS = 200;

/** What stands behind each "=", up to the end of its line: a value can be a whole program. */
function assignedTexts(value: string): string[] {
  // The server's paths, not this machine's.
  if (/^https?:\/\//i.test(value)) return [];
  return value.split('\n').flatMap((line) => {
    const signs = [...line.matchAll(/=/g)];
    if (signs.length > MAX_ASSIGNMENTS) throw new RangeError('Too many assignments in one line');
    return signs.map(({ index }) => line.slice(index + 1));
  });
}

/** The paths that a value can name: the whole, and what stands behind an option or a "=". */
export function pathsInValue(value: string): string[] {
  const text = value.replace(/^--?[\w-]*/, '');
  return (
    [text, ...assignedTexts(text)]
      .map((path) => path.replace(/^@?(?:file:\/\/)?/i, ''))
      // A list, such as the two sides of a mounted folder.
      .flatMap((path) => (/^[/~]/.test(path) ? path.split(/:(?=[/~])/) : [path]))
      .map(fixedPart)
      .filter((path) => path && !HARMLESS_DEVICE.test(path))
  );
}

/** Whether a text is written as a path, and not just a name that may be one. */
export const isWrittenAsPath = (text: string): boolean =>
  /^(?:[/~]|\.\.?(?:[\\/]|$)|[a-z]:[\\/]|\\\\)|[\\/]\.\.(?:[\\/]|$)/i.test(text);

export const hasUnknownPart = ({ values }: ShellWord): boolean => !values.every(isFixed);
