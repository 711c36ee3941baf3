import type { TextKey } from '#pages/base/translate.ts';
import { carriedCommands } from './carried-command.ts';
import { questionAbout } from './dangerous-commands.ts';
import { changeFolder, fromFolder, uniteFolders } from './folders.ts';
import { fixedPart, hasUnknownPart, isWrittenAsPath, pathsInValue, pathWords } from './path-words.ts';
import { isFixed, type ShellWord, UNKNOWN } from './shell-word.ts';

export interface NamedPath {
  /** Seen from the folder in which it is used. */
  readonly path: string;
  /** The link of a program's own name counts, not what it leads to. */
  readonly isProgram: boolean;
}

export interface DangerousCommand {
  readonly name: string;
  readonly question: TextKey;
  /** Its own text, and those of the commands that start it; without those that mean something else each time. */
  readonly texts: readonly string[];
  /** The paths that it is given, as they stand there. */
  readonly targets: readonly string[];
}

type ReadScript = (text: string, folders: readonly string[], carriers: readonly string[]) => void;

const programName = (value: string) => (value.split(/[\\/]/).at(-1) ?? '').replace(/\.exe$/i, '');

/** What the single commands of a text ask for. */
export class CommandNotes {
  readonly #paths = new Map<string, NamedPath>();
  readonly dangers: DangerousCommand[] = [];
  /** False: the text does not tell what would happen, so the user has to judge all of it. */
  isClear = true;
  readonly #readScript: ReadScript;
  /** Where `cd -` leads. */
  #lastFolders: readonly string[] | undefined;

  constructor(readScript: ReadScript) {
    this.#readScript = readScript;
  }

  get paths(): readonly NamedPath[] {
    return [...this.#paths.values()];
  }

  /** Lets a reader run. A text with no end of possible meanings is written to be unreadable, or by a machine. */
  readFrom(read: () => void): this {
    try {
      read();
    } catch (error) {
      if (!(error instanceof RangeError)) throw error;
      this.isClear = false;
    }
    return this;
  }

  /** Notes one command, and answers the folders in which the next one may run. */
  addCommand(
    words: readonly ShellWord[],
    folders: readonly string[],
    carriers: readonly string[] = [],
  ): readonly string[] {
    const [program, ...args] = words;
    if (!program) return folders;
    const text = words.map(({ source }) => source).join(' ');
    const texts = /[$`%]/.test(text) ? carriers : [...carriers, text];
    return uniteFolders(...program.values.map((value) => this.#addProgram(value, args, folders, texts)));
  }

  /** Notes a word that is a path and nothing else, such as the target of a redirection. */
  addPath(word: ShellWord, folders: readonly string[]): void {
    for (const path of word.values.flatMap(pathsInValue)) this.#add(path, folders);
  }

  #add(path: string, folders: readonly string[], isProgram = false): void {
    for (const folder of folders) {
      // Behind an unknown folder there is nothing that could be compared.
      const whole = fixedPart(fromFolder(folder, path));
      if (whole) this.#paths.set(`${isProgram} ${whole}`, { path: whole, isProgram });
    }
  }

  #addProgram(
    value: string,
    args: readonly ShellWord[],
    folders: readonly string[],
    texts: readonly string[],
  ): readonly string[] {
    const name = programName(value);
    if (!isFixed(name)) this.isClear = false;
    if (/[\\/]/.test(value)) for (const path of pathsInValue(value)) this.#add(path, folders, true);
    if (['cd', 'chdir', 'pushd', 'popd'].includes(name)) return this.#changeFolder(name, args, folders);

    const carried = carriedCommands(name.toLowerCase(), args);
    const carriedWords = new Set(carried.flatMap((part) => part.words));
    const own = args.filter((word) => !carriedWords.has(word));
    for (const word of pathWords(name, own)) this.addPath(word, folders);

    const question = questionAbout(name);
    if (question) {
      const targets = own.flatMap(({ values }) => values.flatMap(pathsInValue)).filter(isWrittenAsPath);
      this.dangers.push({ name, question, texts, targets });
      if (own.some(hasUnknownPart) || !folders.every(isFixed)) this.isClear = false;
    }
    for (const part of carried) {
      if (part.isScript) this.#addScript(part.words, folders, texts);
      else this.addCommand(part.words, folders, texts);
    }
    return folders;
  }

  #addScript(words: readonly ShellWord[], folders: readonly string[], texts: readonly string[]): void {
    // Several words make one text, which is known when each of them is.
    const isKnown =
      !words.some(hasUnknownPart) && (words.length === 1 || words.every(({ values }) => values.length === 1));
    const scripts = words.length === 1 ? words[0]?.values : [words.map(({ values }) => values[0]).join(' ')];
    if (!isKnown) this.isClear = false;
    else for (const script of scripts ?? []) this.#readScript(script, folders, texts);
  }

  #changeFolder(name: string, args: readonly ShellWord[], folders: readonly string[]): readonly string[] {
    const target = args.find(({ values }) => !/^-./.test(values[0] ?? ''));
    const isBack = name === 'popd' || target?.values[0] === '-';
    const values = isBack ? [UNKNOWN] : (target?.values ?? ['~']);
    const entered = folders.flatMap((folder) => values.map((value) => changeFolder(folder, value)));
    const next = uniteFolders((isBack && this.#lastFolders) || entered);
    this.#lastFolders = folders;
    for (const folder of next) this.#add(folder, [folder]);
    return next;
  }
}
