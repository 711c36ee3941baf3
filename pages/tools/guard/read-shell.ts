import { CommandNotes } from './command-notes.ts';
import { uniteFolders } from './folders.ts';
import type { ShellNode } from './shell-grammar.ts';
import { isFixed, type ShellWord, UNKNOWN, type Variables, WordReader } from './shell-word.ts';

type Folders = readonly string[];
type Parse = (text: string) => ShellNode;

/** Commands that fill the variables they name. */
const READERS = ['read', 'readarray', 'mapfile', 'getopts', 'unset'];
const LEAVERS = ['exit', 'return', 'break', 'continue', 'exec'];
/** Functions that call each other can make a short text endless. */
const MAX_CALLS = 200;

const childrenOf = (node: ShellNode) => node.children.filter((child) => child !== null);
const named = (node: ShellNode, type: string) => childrenOf(node).filter((child) => child.type === type);

/** Follows the commands of a text in the order in which they stand, with the folder in which each would run. */
class ShellReader {
  readonly #notes: CommandNotes;
  readonly #words: WordReader;
  readonly #carriers: readonly string[];
  readonly #functions = new Map<string, ShellNode>();
  readonly #running = new Set<ShellNode>();
  #calls = 0;
  /** Redirections around the current command, which can be its input. */
  #redirects: readonly ShellNode[] = [];

  constructor(notes: CommandNotes, words: WordReader, carriers: readonly string[]) {
    this.#notes = notes;
    this.#words = words;
    this.#carriers = carriers;
  }

  /** Answers where the shell stands afterwards. */
  follow(node: ShellNode, folders: Folders): Folders {
    this.#words.folders = folders;
    switch (node.type) {
      case 'command':
        return this.#followCommand(node, folders, []);
      case 'redirected_statement':
        return this.#followRedirected(node, folders);
      case 'file_redirect':
        for (const target of node.childrenForFieldName('destination')) if (target) this.#addPath(target, folders);
        return folders;
      case 'list':
        return this.#followList(node, folders);
      case 'subshell':
      case 'command_substitution':
      case 'process_substitution':
        this.#followAll(node, folders);
        return folders;
      case 'pipeline':
        this.#followPipeline(node, folders);
        return folders;
      case 'heredoc_body':
        this.#followBackticks(node, folders);
        return this.#followAll(node, folders);
      case 'for_statement':
        this.#setVariable(node.childForFieldName('variable'), node.childrenForFieldName('value'));
        return this.#followLoop(node, folders);
      case 'while_statement':
      case 'c_style_for_statement':
        return this.#followLoop(node, folders);
      case 'if_statement':
      case 'elif_clause':
      case 'else_clause':
      case 'case_item':
        return uniteFolders(folders, this.#followAll(node, folders));
      case 'function_definition':
        this.#functions.set(node.childForFieldName('name')?.text ?? '', node);
        this.#followAll(node, folders);
        return folders;
      case 'variable_assignment':
        this.#setVariable(node.childForFieldName('name'), [node.childForFieldName('value')]);
        return this.#followAll(node, folders);
      case 'declaration_command':
        this.#addAssigned(node, folders);
        return this.#followAll(node, folders);
      case 'unary_expression':
        if (/^-[a-mo-y]$/i.test(node.childForFieldName('operator')?.text ?? '') && node.lastChild) {
          this.#addPath(node.lastChild, folders);
        }
        return this.#followAll(node, folders);
      default:
        return this.#followAll(node, folders);
    }
  }

  #followAll(node: ShellNode, folders: Folders): Folders {
    let current = folders;
    for (const child of childrenOf(node)) {
      const next = this.follow(child, current);
      // What runs in the background changes its own folder only.
      if (child.nextSibling?.type !== '&') current = next;
    }
    return current;
  }

  #followLoop(node: ShellNode, folders: Folders): Folders {
    const next = uniteFolders(folders, this.#followAll(node, folders));
    return next.length > folders.length ? this.#followLoop(node, next) : next;
  }

  #followList(node: ShellNode, folders: Folders): Folders {
    const [left, operator, right] = childrenOf(node);
    if (operator?.text !== '||' || !left || !right) return this.#followAll(node, folders);
    const after = this.follow(left, folders);
    const afterFailure = this.follow(right, uniteFolders(folders, after));
    const commands = right.descendantsOfType('command_name');
    return LEAVERS.includes(commands.at(-1)?.text ?? '') ? after : uniteFolders(after, afterFailure);
  }

  #followPipeline(node: ShellNode, folders: Folders): void {
    const redirects = this.#redirects;
    for (const part of childrenOf(node)) {
      // What stands around a pipeline is bound to its last command.
      this.#redirects = part.nextSibling ? [] : redirects;
      this.follow(part, folders);
    }
    this.#redirects = redirects;
  }

  /** In a text behind "<<" the grammar sees only commands that stand in "$(…)". */
  #followBackticks(node: ShellNode, folders: Folders): void {
    const start = node.parent && named(node.parent, 'heredoc_start')[0]?.text;
    if (!start || /["'\\]/.test(start)) return;
    for (const [, text = ''] of node.text.matchAll(/(?<!\\)`((?:\\.|[^\\`])*)`/gs)) {
      this.#addScript(text.replace(/\\([\\`$])/g, '$1'), folders, this.#carriers);
    }
  }

  #addScript(text: string, folders: Folders, carriers: readonly string[]): void {
    const words = ['bash', '-c', text].map((value) => ({ source: value, values: [value] }));
    this.#notes.addCommand(words, folders, carriers);
  }

  #followRedirected(node: ShellNode, folders: Folders): Folders {
    const body = node.childForFieldName('body');
    const redirects = childrenOf(node).filter((child) => child.id !== body?.id);
    // In `rm > log -rf x` the words behind the target are the command's.
    const words = redirects.flatMap((redirect) => redirect.childrenForFieldName('destination').slice(1));
    const outer = this.#redirects;
    this.#redirects = [...redirects, ...outer];
    const after =
      body?.type === 'command'
        ? this.#followCommand(
            body,
            folders,
            words.filter((word) => word !== null),
          )
        : this.#followBody(body, folders);
    this.#redirects = outer;
    // The target of a list is that of its last command.
    for (const redirect of redirects) this.follow(redirect, body?.type === 'list' ? after : folders);
    return after;
  }

  #followBody = (body: ShellNode | null, folders: Folders) => (body ? this.follow(body, folders) : folders);

  #followCommand(node: ShellNode, folders: Folders, furtherWords: readonly ShellNode[]): Folders {
    this.#addAssigned(node, folders);
    for (const child of childrenOf(node)) {
      // An assignment in front of a command holds for that command only.
      if (child.type === 'variable_assignment') this.#followAll(child, folders);
      else this.follow(child, folders);
    }
    this.#words.folders = folders;
    const name = node.childForFieldName('name');
    const args = node.childrenForFieldName('argument').filter((word) => word !== null);
    const words = [...(name ? [name] : []), ...args, ...furtherWords].map((word) => this.#words.read(word));
    if (READERS.includes(name?.text ?? '')) this.#forgetVariables(words.slice(1));
    const next = this.#notes.addCommand(words, folders, this.#carriers);
    if (this.#notes.readsInput) this.#readInput(words, childrenOf(node), folders);
    return this.#callFunction(name?.text ?? '', next);
  }

  /** Where a function of this text leaves the shell. */
  #callFunction(name: string, folders: Folders): Folders {
    const definition = this.#functions.get(name);
    const body = definition?.childForFieldName('body');
    if (!definition || !body || this.#running.has(definition)) return folders;
    if (++this.#calls > MAX_CALLS) throw new RangeError('Too many calls');
    this.#running.add(definition);
    const next = this.follow(body, folders);
    this.#running.delete(definition);
    return next;
  }

  /** A shell without a script reads its commands from what is written behind "<<", from a file, or from a program. */
  #readInput(words: readonly ShellWord[], ownRedirects: readonly ShellNode[], folders: Folders): void {
    this.#notes.readsInput = false;
    const input = [...ownRedirects, ...this.#redirects].find(
      ({ type, text }) => /^here(?:string|doc)_redirect$/.test(type) || (type === 'file_redirect' && /^0?</.test(text)),
    );
    const text = input?.type === 'herestring_redirect' ? input.lastNamedChild : undefined;
    const scripts = text ? this.#words.read(text).values : [(input && named(input, 'heredoc_body')[0]?.text) ?? ''];
    const carrier = words.map(({ source }) => source).join(' ');
    if (!input || !scripts.every(isFixed)) this.#notes.isClear = false;
    else for (const script of scripts) this.#addScript(script, folders, [carrier]);
  }

  #addPath(node: ShellNode, folders: Folders): void {
    this.#words.folders = folders;
    this.#notes.addPath(this.#words.read(node), folders);
  }

  /** Values handed to programs can name files, too; the list of folders with programs cannot. */
  #addAssigned(node: ShellNode, folders: Folders): void {
    for (const assignment of named(node, 'variable_assignment')) {
      const value = assignment.childForFieldName('value');
      if (value && assignment.childForFieldName('name')?.text !== 'PATH') this.#addPath(value, folders);
    }
  }

  #setVariable(name: ShellNode | null, values: readonly (ShellNode | null)[]): void {
    if (!name) return;
    // The items of a list count together.
    const variable = (name.childForFieldName('name') ?? name).text;
    const known = this.#words.variables.get(variable) ?? new Set();
    for (const value of values.flatMap((node) => this.#words.readAssigned(node))) known.add(value);
    this.#words.variables.set(variable, known);
  }

  #forgetVariables(names: readonly ShellWord[]): void {
    for (const name of names.flatMap(({ values }) => values)) {
      this.#words.variables.set(name, (this.#words.variables.get(name) ?? new Set()).add(UNKNOWN));
    }
  }
}

/** Whether a word goes on in the next line, where the grammar takes it for two. */
function hasTornWord(root: ShellNode): boolean {
  const places = [...root.text.matchAll(/(?<=[^\s;&|()<>\\])\\\n(?=[^\s;&|()<>])/g)];
  return places.some(({ index }) => (root.descendantForIndex(index)?.namedChildCount ?? 0) > 0);
}

/** Notes what a text for a Unix shell would do, run in a folder. */
export function readShell(parse: Parse, text: string, folder: string): CommandNotes {
  const variables: Variables = new Map();
  const readText = (notes: CommandNotes, script: string, folders: Folders, carriers: readonly string[]) => {
    const root = parse(script);
    if (root.hasError || hasTornWord(root)) {
      notes.isClear = false;
      return folders;
    }
    const words = new WordReader(variables);
    // A loop or a function can use a value that is given further down: the first round only collects them.
    new ShellReader(new CommandNotes((_script, start) => start), words, carriers).follow(root, folders);
    return new ShellReader(notes, words, carriers).follow(root, folders);
  };
  const notes = new CommandNotes((script, folders, carriers) => readText(notes, script, folders, carriers));
  return notes.readFrom(() => readText(notes, text, [folder], []));
}
