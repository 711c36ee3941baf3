import { CommandNotes } from './command-notes.ts';
import { type ShellWord, UNKNOWN } from './shell-word.ts';

const QUOTED = /"(?:[\\`]"|[^"])*"|'[^']*'/g;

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
const VARIABLE = /%\w+%|\$\{?[\w:]+\}?|\$$/g;

const expand = (text: string) => text.replace(HOME, '~').replace(VARIABLE, UNKNOWN);

function valueOf(quoted: string): string {
  const text = quoted.slice(1, -1);
  return quoted.startsWith("'") ? text : expand(text.replace(/[\\`]"/g, '"'));
}

/** One command of a text, as the signs between commands cut it out. */
interface Cut {
  words: ShellWord[];
  targets: ShellWord[];
  /** "&" stands before it, with which PowerShell runs what a value names. */
  isCalled: boolean;
}

const PUT_OUT: ShellWord = { source: 'Write-Output', values: ['Write-Output'] };

/** In PowerShell a value is only put out, and behind a "=" can stand a command. */
function findCommand({ words, isCalled }: Cut): readonly ShellWord[] {
  const [first, ...others] = words;
  if (!first || isCalled || !first.source.startsWith('$')) return words;
  const all = words.map(({ source }) => source);
  const sign = all.findIndex((source) => source.includes('='));
  const isAssignment = sign === 0 || (sign === 1 && /^[-+*/]?=/.test(all[1] ?? ''));
  if (!isAssignment) return [PUT_OUT, ...words];
  const assigned = (sign === 0 ? words : others).map((word, index) => (index === 0 ? behindSign(word) : word));
  const command = assigned.filter(({ source }) => source);
  return /^["'$@\d]/.test(command[0]?.source ?? '') ? [PUT_OUT, ...command] : command;
}

const behindSign = ({ source, values }: ShellWord): ShellWord => ({
  source: source.slice(source.indexOf('=') + 1),
  values: values.map((value) => value.slice(value.indexOf('=') + 1)),
});

function cutCommands(text: string): Cut[] {
  const cuts: Cut[] = [{ words: [], targets: [], isCalled: false }];
  let source = '';
  let value = '';
  let isTarget = false;
  const endWord = () => {
    const cut = cuts.at(-1);
    if (!source || !cut) return;
    // Here a slash and one letter are an option.
    const text = value.replaceAll('\\', '/').replace(/^\/(?=[a-z?]$)/i, '-');
    const word = { source, values: [text] };
    (isTarget ? cut.targets : cut.words).push(word);
    source = value = '';
    isTarget = false;
  };
  for (const { 0: piece, groups = {} } of text.matchAll(PIECES)) {
    if (groups.quoted || groups.plain) {
      source += piece;
      value += groups.quoted ? valueOf(piece) : expand(piece);
      continue;
    }
    endWord();
    if (groups.redirect) isTarget = true;
    if (groups.end && !/&\d/.test(piece)) cuts.push({ words: [], targets: [], isCalled: piece.endsWith('&') });
  }
  endWord();
  return cuts;
}

/** Notes what a text for the shells of Windows would do. There is no grammar for them: signs outside quotes cut it. */
export function readWindowsText(text: string, folder: string): CommandNotes {
  const readText = (script: string, start: readonly string[], carriers: readonly string[]) => {
    let folders = start;
    for (const cut of cutCommands(script)) {
      for (const target of cut.targets) notes.addPath(target, folders);
      folders = notes.addCommand(findCommand(cut), folders, carriers);
    }
    return folders;
  };
  const notes: CommandNotes = new CommandNotes(readText);
  notes.readFrom(() => readText(text, [folder], []));
  // A quote that is never closed.
  if (/["']/.test(text.replace(QUOTED, ''))) notes.isClear = false;
  return notes;
}
