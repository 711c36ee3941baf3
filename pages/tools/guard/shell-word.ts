import { expandBraces } from './expand-braces.ts';
import type { ShellNode } from './shell-grammar.ts';

/** A word of a command, and all that it can stand for as far as the text of the command tells. */
export interface ShellWord {
  readonly source: string;
  readonly values: readonly string[];
}

/** The values that the text gives to its variables, wherever it does. */
export type Variables = Map<string, Set<string>>;

/** Stands in a value for what only the run will tell. */
export const UNKNOWN = '\u{E000}';
export const isFixed = (value: string): boolean => !value.includes(UNKNOWN);

/** Signs that quotes keep from the shell, and how they are written until it would have read them. */
const PROTECTED: Readonly<Record<string, string>> = {
  '{': '\u{E001}',
  ',': '\u{E002}',
  '}': '\u{E003}',
  '~': '\u{E004}',
};
const PLAIN = Object.fromEntries(Object.entries(PROTECTED).map(([sign, kept]) => [kept, sign]));
const protect = (text: string) => text.replace(/[{,}~]/g, (sign) => PROTECTED[sign] ?? sign);
const restore = (text: string) =>
  text.replace(/^\u{E004}/u, './~').replace(/[\u{E001}-\u{E004}]/gu, (kept) => PLAIN[kept] ?? kept);

const MAX_VALUES = 2000;
/** Of all words of a text together. */
const MAX_ALL_VALUES = 100_000;

const ESCAPES: Readonly<Record<string, string>> = {
  n: '\n',
  t: '\t',
  r: '\r',
  a: '\x07',
  b: '\b',
  e: '\x1B',
  f: '\f',
  v: '\v',
};

/** The text of $'…'. */
const readAnsiText = (text: string) =>
  text.replace(
    /\\(?:x([\da-f]{1,2})|u([\da-f]{1,4})|U([\da-f]{1,8})|([0-7]{1,3})|(.))/gis,
    (_all, x, u, U, octal, sign) => {
      const code = x ?? u ?? U;
      if (code) return String.fromCodePoint(Math.min(Number.parseInt(code, 16), 0x10ffff));
      return octal ? String.fromCodePoint(Number.parseInt(octal, 8)) : (ESCAPES[sign] ?? sign);
    },
  );

function join(parts: readonly (readonly string[])[]): string[] {
  let texts = [''];
  for (const values of parts) {
    if (texts.length * values.length > MAX_VALUES) throw new RangeError('Too many values of one word');
    texts = texts.flatMap((text) => values.map((value) => text + value));
  }
  return texts;
}

/** Reads the words of one command text. `folders` is where it runs, as `pwd` would say. */
export class WordReader {
  readonly variables: Variables;
  folders: readonly string[] = [];
  #count = 0;

  constructor(variables: Variables) {
    this.variables = variables;
  }

  read(node: ShellNode): ShellWord {
    const values = this.#expand(node).flatMap(expandBraces).map(restore);
    this.#count += values.length;
    if (this.#count > MAX_ALL_VALUES) throw new RangeError('Too many values in one text');
    return { source: node.text, values };
  }

  /** Braces mean nothing in an assignment. */
  readAssigned(node: ShellNode | null): string[] {
    if (!node) return [''];
    if (node.type === 'array') return node.namedChildren.flatMap((item) => (item ? this.read(item).values : []));
    return this.#expand(node).map((value) => value.replace(/[{,}]/g, (sign) => PROTECTED[sign] ?? sign));
  }

  #expand(node: ShellNode): string[] {
    switch (node.type) {
      case 'word':
      case 'number':
      case 'test_operator':
      case 'special_character':
        return [node.text.replaceAll('\\\n', '').replace(/\\(.)/gs, (_all, sign: string) => protect(sign))];
      case 'raw_string':
        return [protect(node.text.slice(1, -1))];
      case 'ansi_c_string':
        return [protect(readAnsiText(node.text.slice(2, -1)))];
      case 'string':
        return this.#expandQuoted(node);
      case 'translated_string':
      case 'command_name':
        return node.lastChild ? this.#expand(node.lastChild) : [''];
      case 'concatenation':
        return join(node.children.map((part) => (part ? this.#expand(part) : [''])));
      case 'simple_expansion':
      case 'expansion':
        return this.#withPieces(this.#expandVariable(node));
      case 'arithmetic_expansion':
      case 'brace_expression':
        // Numbers, which lead nowhere.
        return ['0'];
      case 'process_substitution':
        return ['/dev/fd/0'];
      case 'command_substitution':
        return node.namedChildCount === 1 && node.firstNamedChild?.text === 'pwd' ? [...this.folders] : [UNKNOWN];
      default:
        return node.isNamed ? [UNKNOWN] : [node.text];
    }
  }

  #expandQuoted(node: ShellNode): string[] {
    const parts: string[][] = [];
    let end = node.startIndex + 1;
    const addText = (until: number) => {
      const text = node.text.slice(end - node.startIndex, until - node.startIndex);
      parts.push([protect(text.replace(/\\([\\"$`\n])/g, (_all, sign: string) => (sign === '\n' ? '' : sign)))]);
    };
    for (const child of node.namedChildren) {
      if (!child || child.type === 'string_content') continue;
      addText(child.startIndex);
      parts.push(child.type.endsWith('expansion') ? this.#expandVariable(child) : this.#expand(child));
      end = child.endIndex;
    }
    addText(node.endIndex - 1);
    return join(parts);
  }

  /** Outside quotes the shell cuts a value at its blanks. */
  #withPieces(values: readonly string[]): string[] {
    return values.flatMap((value) => (/\s/.test(value) ? [value, ...value.split(/\s+/).filter(Boolean)] : [value]));
  }

  #expandVariable(node: ShellNode): string[] {
    if (node.type === 'arithmetic_expansion') return ['0'];
    const name = node.descendantsOfType(['variable_name', 'special_variable_name'])[0]?.text ?? '';
    // Numbers: of arguments, of a process, of the last answer.
    if (/^[#?$!]$/.test(name) || node.text.startsWith('${#')) return ['0'];
    const known = this.#valuesOf(name);
    const operator = node.childForFieldName('operator')?.text;
    if (!operator) return known;
    // ${name:-text} names its text in place of the value; other forms change the value in ways not followed here.
    if (!/^:?[-=]$/.test(operator)) return [UNKNOWN];
    const replacement = node.namedChildren.slice(1).map((part) => (part ? this.#expand(part) : ['']));
    return [...known, ...join(replacement)];
  }

  #valuesOf(name: string): string[] {
    const given = [...(this.variables.get(name) ?? [])];
    if (name === 'HOME') return ['~', ...given];
    if (name === 'PWD') return [...this.folders, ...given];
    return given.length > 0 ? given : [UNKNOWN];
  }
}
