import { UNKNOWN } from '../shell/text-values.ts';

export interface WindowsWord {
  /** As it is written. */
  readonly source: string;
  readonly value: string;
}

/** Texts in quotes, also those that stand in lines of their own: `@'…'@`. */
export const QUOTED = /@'\r?\n[^]*?\n'@|@"\r?\n[^]*?\n"@|"(?:[\\`]"|[^"])*"|'[^']*'/g;

/** Quoted texts, ends of commands, redirections, blanks, and what is left, which are words. */
const PIECES = new RegExp(
  [
    `(?<quoted>${QUOTED.source})`,
    String.raw`(?<end>\d?>&\d|[|&;\r\n(){}]+)`,
    String.raw`(?<redirect>\d?[<>]+)`,
    String.raw`(?<blank>\s+)`,
    String.raw`(?<plain>(?:\$\{[^}]*\}|[^\s"'|&;(){}<>])+)`,
  ].join('|'),
  'g',
);

const HOME = /%USERPROFILE%|\$env:USERPROFILE|\$HOME\b/gi;
const VARIABLE = /%\w+%|\$\([^()]*\)|\$\{?[\w:]+\}?|\$$/g;
/** Signs that Windows takes out of a word: `r^m`, "r`m". */
const ESCAPE = /[`^](?=\w)/g;

const expand = (text: string) => text.replace(HOME, '~').replace(VARIABLE, UNKNOWN);

function valueOf(quoted: string): string {
  const text = quoted.startsWith('@') ? quoted.replace(/^@.\r?\n|\r?\n.@$/g, '') : quoted.slice(1, -1);
  return /^@?'/.test(quoted) ? text : expand(text.replace(/[\\`]"/g, '"'));
}

/** One command of a text, as the signs between commands cut it out. */
export interface Cut {
  words: WindowsWord[];
  /** Files that its output goes to, or its input comes from. */
  targets: WindowsWord[];
  /** "&" stands before it, with which PowerShell runs what a value names. */
  isCalled: boolean;
  /** What the command in front of a "|" puts out. */
  input: readonly string[];
}

/** What a command puts out, as far as the text tells: a text, the value of a name, or what `echo` is given. */
function outputOf({ words }: Cut, whole: string): string {
  const [{ source, value } = { source: '', value: '' }, ...others] = words;
  if (/^@?["']/.test(source)) return value;
  if (/^(?:echo|write-output)$/i.test(value)) return others.map((word) => word.value).join(' ');
  const [, given] = /^\$\w+$/.test(source)
    ? (new RegExp(`\\${source}\\s*=\\s*(${QUOTED.source})`, 'i').exec(whole) ?? [])
    : [];
  return given ? valueOf(given) : UNKNOWN;
}

/** Cuts a text for the shells of Windows into commands. There is no grammar for them: signs outside quotes end each. */
export function cutWindowsText(text: string): readonly Cut[] {
  const cuts: Cut[] = [{ words: [], targets: [], isCalled: false, input: [] }];
  let source = '';
  let value = '';
  let isTarget = false;
  const endWord = () => {
    const cut = cuts.at(-1);
    if (!source || !cut) return;
    // Here a slash and one letter are an option.
    const word = { source, value: value.replaceAll('\\', '/').replace(/^\/(?=[a-z?]$)/i, '-') };
    (isTarget ? cut.targets : cut.words).push(word);
    source = value = '';
    isTarget = false;
  };
  for (const { 0: piece, groups = {} } of text.matchAll(PIECES)) {
    if (groups.quoted || groups.plain) {
      source += piece;
      value += groups.quoted ? valueOf(piece) : expand(piece.replace(ESCAPE, ''));
      continue;
    }
    endWord();
    if (groups.redirect) isTarget = true;
    if (!groups.end || /&\d/.test(piece)) continue;
    const last = cuts.at(-1);
    const input = last && /(?<!\|)\|\s*$/.test(piece) ? [outputOf(last, text)] : [];
    cuts.push({ words: [], targets: [], isCalled: piece.endsWith('&'), input });
  }
  endWord();
  return cuts;
}

/** Commands whose output stands in a text: `"$(…)"`. */
export const commandsInQuotes = (text: string): readonly string[] =>
  (text.match(QUOTED) ?? [])
    .filter((quoted) => /^@?"/.test(quoted))
    .flatMap((quoted) => [...quoted.matchAll(/\$\(([^()]*)\)/g)].map(([, inner = '']) => inner));
