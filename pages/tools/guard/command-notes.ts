import type { TextKey } from '#pages/base/translate.ts';
import { isWindows } from '#pages/core/platform.ts';
import { carriedCommands, readsCommands } from './carried-command.ts';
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
  /** The command as it is written. */
  readonly source: string;
  /** Its own text, and those of the commands that start it; without those that mean something else each time. */
  readonly texts: readonly string[];
  /** The paths that it is given, as they stand there. */
  readonly targets: readonly string[];
}

/** Answers the folders in which the script leaves the shell. */
type ReadScript = (text: string, folders: readonly string[], carriers: readonly string[]) => readonly string[];

/** In zsh `=rm` is the path of `rm`. */
const programName = (value: string) => (value.split(/[\\/]/).at(-1) ?? '').replace(/^=|\.exe$/gi, '');
/** A Unix shell looks for files of such names; in PowerShell they are short forms and types. */
const isPattern = (name: string) => !isWindows() && /[*?]|\[.+\]/.test(name);

/** What the single commands of a text ask for. */
export class CommandNotes {
  readonly #paths = new Map<string, NamedPath>();
  readonly dangers: DangerousCommand[] = [];
  /** False: the text does not tell what would happen, so the user has to judge all of it. */
  isClear = true;
  /** The command noted last takes further ones from its input; whoever follows that takes the flag down. */
  readsInput = false;
  readonly #readScript: ReadScript;
  /** Those that `cd -` and `popd` can lead back to. */
  #leftFolders: readonly string[] = [];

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
    return uniteFolders(...program.values.map((value) => this.#addProgram(value, args, folders, texts, text)));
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
    source: string,
  ): readonly string[] {
    const name = programName(value);
    if (!isFixed(name) || isPattern(name)) this.isClear = false;
    if (/[\\/]/.test(value)) for (const path of pathsInValue(value)) this.#add(path, folders, true);
    if (['cd', 'chdir', 'pushd', 'popd'].includes(name)) return this.#changeFolder(name, args, folders);

    if (readsCommands(name, args)) this.readsInput = true;
    const carried = carriedCommands(name.toLowerCase(), args);
    const carriedWords = new Set(carried.flatMap((part) => part.words));
    const own = args.filter((word) => !carriedWords.has(word));
    for (const word of pathWords(name, own)) this.addPath(word, folders);

    const question = questionAbout(name);
    if (question) {
      const targets = own.flatMap(({ values }) => values.flatMap(pathsInValue)).filter(isWrittenAsPath);
      this.dangers.push({ name, question, source, texts, targets });
      if (own.some(hasUnknownPart) || !folders.every(isFixed)) this.isClear = false;
    }
    let next = folders;
    for (const { words, isScript, isInShell } of carried) {
      const after = isScript ? this.#addScript(words, folders, texts) : this.addCommand(words, folders, texts);
      if (isInShell) next = after;
    }
    return next;
  }

  #addScript(words: readonly ShellWord[], folders: readonly string[], texts: readonly string[]): readonly string[] {
    // Several words make one text, which is known when each of them is.
    const isKnown =
      !words.some(hasUnknownPart) && (words.length === 1 || words.every(({ values }) => values.length === 1));
    const scripts = (words.length === 1 && words[0]?.values) || [words.map(({ values }) => values[0]).join(' ')];
    if (isKnown) return uniteFolders(...scripts.map((script) => this.#readScript(script, folders, texts)));
    this.isClear = false;
    return folders;
  }

  #changeFolder(name: string, args: readonly ShellWord[], folders: readonly string[]): readonly string[] {
    const target = args.find(({ values }) => !/^-./.test(values[0] ?? ''));
    const isBack = name === 'popd' || /^(?:-|\+\d+)$/.test(target?.values[0] ?? '');
    const values = isBack ? [UNKNOWN] : (target?.values ?? ['~']);
    const entered = folders.flatMap((folder) => values.map((value) => changeFolder(folder, value)));
    const next = uniteFolders(isBack && this.#leftFolders.length > 0 ? this.#leftFolders : entered);
    this.#leftFolders = uniteFolders(this.#leftFolders, folders);
    for (const folder of next) this.#add(folder, [folder]);
    // With `cd -P` the parent of a link is that of its target.
    if (!isBack) for (const value of values) this.#add(value, folders);
    return next;
  }
}
