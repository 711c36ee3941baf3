import type { Command, Part, VariablePart, Word } from '../syntax/shell-syntax.ts';
import { changeValue } from './change-value.ts';
import { expandAll, protect, restore } from './quoted-signs.ts';
import { separatorOf, setVariable, type ShellState, unsetValue, type Values } from './shell-state.ts';
import { GAP, isKnown, joinLists, joinValues, NOTHING, UNKNOWN } from './text-values.ts';

/** The shell that a word stands in. */
export interface WordContext {
  /** Reading a word can change it: `${name:=text}`. */
  readonly shell: { state: ShellState };
  readonly home: string;
  readonly isZsh: boolean;
  /** What commands in a word put out. */
  readonly readOutput: (script: Command) => readonly string[];
  /** The name of the file that commands in a word write or read. */
  readonly openProcess: (script: Command) => string;
  /** A sum: the names in it can hold further code. */
  readonly readNumber: (text: Word) => void;
  /** The word does not tell what it stands for, though it matters. */
  readonly doubt: () => void;
}

/** In zsh `$name[2]` is one item of a list; other shells see a pattern behind the name. */
const withIndexes = (parts: readonly Part[]): readonly Part[] =>
  parts.flatMap((part, at) => {
    const [before, next] = [parts[at - 1], parts[at + 1]];
    const takesIndex = (other?: Part) => other?.type === 'variable' && !other.index && !other.operator;
    const startOf = (other?: Part) => (other?.type === 'text' ? /^\[([^\]]+)\]/.exec(other.text) : null);
    if (part.type === 'text' && takesIndex(before)) return [{ ...part, text: part.text.replace(/^\[[^\]]+\]/, '') }];
    const [, source] = (takesIndex(part) && startOf(next)) || [];
    return source ? [{ ...part, index: { source, parts: [] } } as Part] : [part];
  });

/** Works out all that words can stand for. */
export class WordReader {
  readonly #context: WordContext;

  constructor(context: WordContext) {
    this.#context = context;
  }

  /** The words that the shell makes of one: none, one or several, in each way that it can be read. */
  readWords(word: Word): string[][] {
    return joinValues(this.#partsOf(word).map((part) => this.#readPart(part))).flatMap((text) => {
      const words = expandAll(text).flatMap((piece) => piece.split(GAP).filter(Boolean));
      return joinLists(words.map((piece) => this.#readTilde(piece).map((value) => [restore(value)])));
    });
  }

  /** One text, as behind "=" or in quotes. */
  readText(word: Word): string[] {
    const parts = this.#partsOf(word).map((part) =>
      this.#readPart('isQuoted' in part ? { ...part, isQuoted: true } : part),
    );
    const [first] = word.parts;
    const isPlain = first?.type === 'text' && !first.isQuoted;
    return joinValues(parts)
      .map((text) => text.replaceAll(GAP, ' '))
      .flatMap((text) => (isPlain ? this.#readTilde(text.replace(/^\u{E006}/u, '~')) : [text]))
      .map(restore);
  }

  #partsOf = ({ parts }: Word) => (this.#context.isZsh ? withIndexes(parts) : parts);

  #readTilde(text: string): readonly string[] {
    const { home, shell } = this.#context;
    const { state } = shell;
    const [start = ''] = /^~[+-]?(?=\/|$)/.exec(text) ?? [];
    if (!start) return [text];
    const places = start === '~' ? [home] : start === '~+' ? state.folders : state.lastFolders;
    return places.map((place) => protect(place) + text.slice(start.length));
  }

  #readPart(part: Part): readonly string[] {
    switch (part.type) {
      case 'text':
        return [part.isQuoted ? protect(part.text) || NOTHING : part.text];
      case 'number':
        this.#context.readNumber(part.text);
        return ['0'];
      case 'process':
        return [this.#context.openProcess(part.script)];
      case 'output': {
        const texts = this.#context.readOutput(part.script).map((text) => text.replace(/\n+$/, ''));
        return texts.map((text) => this.#cut([text], part.isQuoted));
      }
      case 'variable': {
        const isList = part.name === '@' || part.index?.source === '@';
        return this.#readVariable(part).map((items) => this.#cut(items, part.isQuoted, isList));
      }
    }
  }

  /** Outside quotes the shell cuts a value at its blanks. */
  #cut(items: readonly string[], isQuoted: boolean, isList = true): string {
    const { state } = this.#context.shell;
    const [joint = ' '] =
      state.variables
        .get('IFS')
        ?.flat()
        .map((signs) => signs.slice(0, 1)) ?? [];
    if (isQuoted) return items.map((item) => protect(item) || NOTHING).join(isList ? GAP : joint);
    const separator = separatorOf(state);
    return items.flatMap((item) => item.split(separator).map(protect)).join(GAP);
  }

  #readVariable(part: VariablePart): Values {
    const { name, prefix, index, operator, operand } = part;
    if (prefix === '#' || /^[#?$!]$/.test(name)) return [['0']];
    const lists = this.#valuesOf(name);
    const position = index?.source ?? '';
    if (index && !/^[@*]$/.test(position)) this.#context.readNumber(index);
    let values: Values = lists;
    const { isZsh } = this.#context;
    if (/^\d+$/.test(position)) values = lists.map((items) => [items[Number(position) - (isZsh ? 1 : 0)] ?? '']);
    else if (index && !/^[@*]$/.test(position)) values = lists.flatMap((items) => items.map((item) => [item]));
    else if (!index && !isZsh && !/^[@*]$/.test(name)) values = lists.map((items) => items.slice(0, 1));
    if (prefix === '!')
      values = values.flatMap(([other = '']) => (isKnown(other) ? this.#valuesOf(other) : [[UNKNOWN]]));
    return operator ? this.#applyOperator(part, values, operand ? this.readText(operand) : ['']) : values;
  }

  #applyOperator(
    { name, operator = '', replacement }: VariablePart,
    values: Values,
    operands: readonly string[],
  ): Values {
    const isSet = (items: readonly string[]) => items.some((item) => item !== '');
    if (/^:?[-=]$/.test(operator)) {
      const given = operands.map((text) => [text]);
      const set = values.filter(isSet);
      const result = set.length === values.length && set.flat().every(isKnown) ? set : [...set, ...given];
      if (operator.endsWith('=')) this.#context.shell.state = setVariable(this.#context.shell.state, name, result);
      return result;
    }
    if (/^:?\+$/.test(operator)) return [...operands.map((text) => [text]), ['']];
    if (/^:?\?$/.test(operator)) return values;
    const texts = replacement ? this.readText(replacement) : [''];
    const changed = values.flatMap((items) =>
      operands.flatMap((operand) =>
        texts.map((text) => items.map((item) => changeValue(item, operator, operand, text))),
      ),
    );
    // As a prompt, a text is read like one in quotes: with the commands in it.
    if (
      operator === '@' &&
      operands.includes('P') &&
      !values.flat().every((text) => isKnown(text) && !/[$`]/.test(text))
    )
      this.#context.doubt();
    const isPlace = /^(?:HOME|PWD|OLDPWD)$/.test(name);
    if (isPlace && changed.flat().includes(UNKNOWN) && values.flat().every(isKnown)) this.#context.doubt();
    return changed;
  }

  #valuesOf(name: string): Values {
    const { home, shell } = this.#context;
    const { state } = shell;
    if (/^(?:[@*]|argv)$/.test(name)) return state.args;
    if (name === '0') return state.variables.get(name) ?? [['bash']];
    if (/^\d+$/.test(name)) return state.args.map((args) => [args[Number(name) - 1] ?? '']);
    const given = state.variables.get(name);
    if (given) return given;
    if (name === 'HOME') return [[home]];
    if (name === 'PWD') return state.folders.map((folder) => [folder]);
    if (name === 'OLDPWD') return state.lastFolders.map((folder) => [folder]);
    if (name === 'SHELL' || name === 'BASH') return [['bash']];
    return unsetValue(name);
  }
}
