import type { ProgramText } from './program-text.ts';
import type { Started } from './runners.ts';

const TEXT = String.raw`"((?:\\.|[^"\\])*)"`;
const findTexts = (code: string, pattern: RegExp) =>
  [...code.matchAll(pattern)].map(([, ...texts]) => (texts.find(Boolean) ?? '').replace(/\\(.)/gs, '$1'));

const AWK_COMMANDS = new RegExp(String.raw`system\s*\(\s*${TEXT}|\|&?\s*${TEXT}|${TEXT}\s*\|&?\s*getline`, 'g');
const AWK_FILES = new RegExp(String.raw`(?:print[^;}\n]{0,200}>|getline[^;}\n]{0,200}<)\s*${TEXT}`, 'g');

/** `awk` runs what stands beside a "|", and writes and reads what stands behind ">" and "<". */
export const readAwkText = (code: string): ProgramText => ({
  starts: findTexts(code, AWK_COMMANDS).map((script) => ({ script })),
  paths: findTexts(code, AWK_FILES),
});

const SHELL_SCRIPT = new RegExp(String.raw`do ?(?:shell ?)?script[\s(]*(?:${TEXT}|'((?:\\.|[^'\\])*)')`, 'gi');
const POSIX_FILE = new RegExp(String.raw`POSIX file\s*${TEXT}`, 'gi');
/** "restart" and "shut down" as whole statements, as a dialog may show the words; and what they are called inside. */
const SHUTS_DOWN = /(?:^|\n|\sto\s)\s*(?:restart|shut down)\s*(?:\n|$)|«event aevtr(?:rst|sdn)»/i;

/** What AppleScript hands to a shell, which files it names, and what it does to the machine. */
export function readAppleScript(code: string): ProgramText {
  const starts: Started[] = findTexts(code, SHELL_SCRIPT).map((script) => ({ script }));
  if (/\bwith administrator privileges\b/i.test(code)) starts.push({ words: ['sudo'] });
  if (SHUTS_DOWN.test(code)) starts.push({ words: ['shutdown'] });
  return { starts, paths: findTexts(code, POSIX_FILE) };
}

const SED_ADDRESS = /(?:[\s;{}!,~+$\d]|\/(?:\\.|[^/\\])*\/[IM]*|\\([^\n])(?:\\.|(?!\1)[^\\])*\1[IM]*)*/y;
const SED_CHANGE = /[sy]([^\n\\])(?:\\.|(?!\1)[^\\])*\1((?:\\.|(?!\1)[^\\])*)\1([^;\n}]*)/y;
const SED_FILE = /([rRwWe])\s*([^\n]*)/y;
const SED_OTHER = /[aic][^\n]*|[^;\n}]+/y;

/** `sed` reads files with "r", writes them with "w", and runs commands with "e". */
export function readSedText(code: string): ProgramText {
  const paths: string[] = [];
  const starts: Started[] = [];
  let at = 0;
  const take = (pattern: RegExp) => {
    pattern.lastIndex = at;
    const found = pattern.exec(code);
    if (found) at = pattern.lastIndex;
    return found;
  };
  while (at < code.length) {
    take(SED_ADDRESS);
    const change = take(SED_CHANGE);
    const file = change ? null : take(SED_FILE);
    if (change) {
      const [, , text = '', flags = ''] = change;
      const [, target] = /w\s*(\S.*)/.exec(flags) ?? [];
      if (target) paths.push(target);
      else if (flags.includes('e')) starts.push({ script: text });
    } else if (file) {
      const [, letter, rest = ''] = file;
      if (letter === 'e') starts.push({ script: rest });
      else paths.push(rest);
    } else if (!take(SED_OTHER)) break;
  }
  return { starts, paths };
}
