import { CommandNotes } from '../notes.ts';
import { toPlace } from '../shell/change-folder.ts';
import { type Call, noteProgram, noteProgramPath, programName } from '../shell/program-starter.ts';
import type { Surroundings } from '../shell/read-shell.ts';
import type { KindOf } from '../shell/run.ts';
import { isKnown, UNKNOWN } from '../shell/text-values.ts';
import { commandsInQuotes, type Cut, cutWindowsText, QUOTED, type WindowsWord } from './cut-windows-text.ts';

const PUT_OUT: WindowsWord = { source: 'Write-Output', value: 'Write-Output' };

const behindSign = ({ source, value }: WindowsWord): WindowsWord => ({
  source: source.slice(source.indexOf('=') + 1),
  value: value.slice(value.indexOf('=') + 1),
});

/** It stands in lines of its own, `@'…'@`, and is no path. */
const isLongText = (word?: WindowsWord) => /^@["']/.test(word?.source ?? '');

/** In PowerShell a value is only put out, and behind a "=" can stand a command. */
function findCommand({ words, isCalled }: Cut): readonly WindowsWord[] {
  const [first, ...others] = words;
  if (!first || isCalled || !first.source.startsWith('$')) return isLongText(first) ? [] : words;
  const sign = words.findIndex(({ source }) => source.includes('='));
  const isAssignment = sign === 0 || (sign === 1 && /^[-+*/]?=/.test(words[1]?.source ?? ''));
  if (!isAssignment) return [PUT_OUT, ...words];
  const assigned = (sign === 0 ? words : others).map((word, index) => (index === 0 ? behindSign(word) : word));
  const command = assigned.filter(({ source }) => source);
  if (isLongText(command[0])) return [];
  return /^["'$@\d]/.test(command[0]?.source ?? '') ? [PUT_OUT, ...command] : command;
}

const CHANGE_FOLDER = /^(?:cd|chdir|sl|set-location|pushd|push-location)$/;
const RUN_TEXT = /^(?:iex|invoke-expression)$/;
/** Programs that start what stands among their words, or behind an option. */
const STARTER = /^(?:cmd|powershell|pwsh|bash|sh|wsl|forfiles|start|saps|start-process)$/;
const TEXT_OPTION = /^-(?:c|k|command)$/i;
const FILE_OPTION = /^-f(?:ile)?$/i;
/** A text in which nobody sees what it does. */
const HIDDEN_TEXT = /^-(?:e|ec|enc\w*)$/i;
/** Words of the shell in front of a command. */
const KEYWORDS = /^(?:do|else|if (?:not )?exist \S+) /i;
/** `[IO.File]::Delete` and `(…).Delete` delete, too. */
const DELETE_METHOD = /^(?:\[.*\]::|\.)delete$/;

/** A command as it is written, those that start it, and what it reads. */
type Around = Pick<Call, 'source' | 'texts' | 'input'>;

class WindowsReader {
  readonly notes = new CommandNotes();
  readonly #kindOf: KindOf;

  constructor(kindOf: KindOf) {
    this.#kindOf = kindOf;
  }

  /** Answers the folders in which the text leaves the shell. */
  read(text: string, start: readonly string[], carriers: readonly string[]): readonly string[] {
    // A quote that is never closed.
    if (/["']/.test(text.replace(QUOTED, ''))) this.notes.doubts.add(text);
    for (const inner of commandsInQuotes(text)) this.read(inner, start, carriers);
    return cutWindowsText(text).reduce((folders, cut) => this.#readCut(cut, folders, carriers), start);
  }

  #readCut(cut: Cut, folders: readonly string[], carriers: readonly string[]): readonly string[] {
    const command = findCommand(cut);
    const source = command.map((word) => word.source).join(' ');
    const texts = /[$`%]/.test(source) ? carriers : [...carriers, source];
    for (const { value: path } of cut.targets) this.notes.addValue({ path, source, mayCreate: true }, folders);
    const values = command.map(({ value }) => value);
    const skipped = KEYWORDS.exec(values.join(' '))?.[0].trim().split(' ').length ?? 0;
    const words = values.slice(skipped);
    return this.#start(words, folders, { source, texts, input: cut.input });
  }

  #start(words: readonly string[], folders: readonly string[], around: Around): readonly string[] {
    const { source, texts } = around;
    const [program = '', ...args] = words;
    if (!program) return folders;
    const name = programName(program.replace(/^@/, '')).replace(DELETE_METHOD, 'remove-item');
    if (!isKnown(name)) this.notes.doubts.add(source);
    if (CHANGE_FOLDER.test(name)) return this.#changeFolder(args, folders, source);
    noteProgramPath(this.notes, program, folders, source);

    const script = this.#findScript(name, args, around);
    if (script !== undefined) {
      const after = isKnown(script) ? this.read(script, folders, texts) : folders;
      if (!isKnown(script)) this.notes.doubts.add(source);
      if (RUN_TEXT.test(name)) return after;
      if (!/^s(?:tart|aps)/.test(name)) return folders;
    }
    const call = { ...around, name, args, folders, isWindows: true };
    for (const started of noteProgram(this.notes, call)) {
      if (started.words) this.#start(started.words, folders, around);
      else if (started.script) this.read(started.script, folders, texts);
    }
    return folders;
  }

  /** The text that a command hands to a shell, if it does. Without one, the shell reads it from its input. */
  #findScript(name: string, args: readonly string[], { source, input }: Around): string | undefined {
    if (RUN_TEXT.test(name)) return args.filter((word) => !TEXT_OPTION.test(word)).join(' ') || (input[0] ?? UNKNOWN);
    if (!STARTER.test(name)) return undefined;
    if (/^(?:powershell|pwsh)$/.test(name) && args.some((word) => HIDDEN_TEXT.test(word)))
      this.notes.doubts.add(source);
    if (args.some((word) => FILE_OPTION.test(word))) return undefined;
    const option = args.findIndex((word) => TEXT_OPTION.test(word));
    const words = option < 0 ? args.filter((word) => !word.startsWith('-')) : args.slice(option + 1);
    // Lists have commas between their texts.
    const script = words.join(' ').replaceAll(',', ' ');
    return script && script !== '-' ? script : input[0];
  }

  #changeFolder(args: readonly string[], folders: readonly string[], source: string): readonly string[] {
    const target = args.find((word) => !/^-./.test(word)) ?? '~';
    const entered = folders.map((folder) => toPlace(folder, target));
    for (const folder of entered) this.notes.addPath({ path: folder, source }, ['']);
    const isThere =
      isKnown(target) && entered.every((folder) => /^(?:folder|undefined)$/.test(String(this.#kindOf(folder))));
    return [...new Set(isThere ? entered : [...entered, ...folders])];
  }
}

/** Notes what a text for the shells of Windows would touch and do. */
export function readWindowsText(text: string, { folder, kindOf }: Surroundings): CommandNotes {
  const reader = new WindowsReader(kindOf);
  reader.read(text, [folder], []);
  return reader.notes;
}
