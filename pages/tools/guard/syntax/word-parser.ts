import { readAnsiText } from './ansi-text.ts';
import { type Command, type Part, UnreadableText, type VariablePart, type Word } from './shell-syntax.ts';

/** What a quote changes: in here-documents even the double quote is a sign like any other. */
type Quoting = 'none' | 'double' | 'here';
type IsEnd = (sign: string, next: string) => boolean;

const WORD_ENDS = ' \t\r\n;&|<>()';
/** Patterns with alternatives, `!(a|b)`. Behind other brackets some shells run code. */
const PATTERN_GROUP = /[?*+@!]\([\w\s.*?|/-]*\)/y;
/** Signs that mean only themselves, wherever they stand. */
const PLAIN = /[\w.:=%^-]+/y;
const VARIABLE = /\w+|[@*#?$!-]/y;
const OPERATOR = /:?[-=+?]|##?|%%?|\/[/#%]?|\^\^?|,,?|@|:/y;

/** Reads the words of a text. What stands in them can be whole scripts again. */
export abstract class WordParser {
  protected readonly text: string;
  protected at = 0;

  constructor(text: string) {
    this.text = text;
  }

  /** The commands up to the bracket that closes them. */
  protected abstract readInner(): Command;
  protected abstract readElsewhere(text: string): Command;

  protected get sign(): string {
    return this.text[this.at] ?? '';
  }

  protected fail(): never {
    throw new UnreadableText(this.text, this.at);
  }

  protected take(pattern: RegExp): string | undefined {
    pattern.lastIndex = this.at;
    const found = pattern.exec(this.text)?.[0];
    if (found !== undefined) this.at += found.length;
    return found;
  }

  protected expect(text: string): void {
    if (!this.text.startsWith(text, this.at)) this.fail();
    this.at += text.length;
  }

  /** A word, if one begins here. */
  protected readWord(isEnd: IsEnd = (sign) => WORD_ENDS.includes(sign)): Word | undefined {
    const start = this.at;
    const parts = this.readParts('none', isEnd);
    return this.at === start ? undefined : { source: this.text.slice(start, this.at), parts };
  }

  protected readParts(quoting: Quoting, isEnd: IsEnd): Part[] {
    const parts: Part[] = [];
    const isQuoted = quoting !== 'none';
    const addText = (text: string, isTextQuoted = isQuoted) => {
      const last = parts.at(-1);
      if (last?.type === 'text' && last.isQuoted === isTextQuoted) {
        parts[parts.length - 1] = { ...last, text: last.text + text };
      } else parts.push({ type: 'text', text, isQuoted: isTextQuoted });
    };
    while (this.at < this.text.length) {
      const { sign } = this;
      const next = this.text[this.at + 1] ?? '';
      const isProcess = !isQuoted && /[<>]/.test(sign) && next === '(';
      if (!isProcess && isEnd(sign, next)) break;
      if (isProcess) {
        this.at += 2;
        parts.push({ type: 'process', script: this.readInner() });
      } else if (sign === '\\') {
        this.at += 2;
        const isKept = isQuoted && !(quoting === 'here' ? '$`\\\n' : '$`"\\\n').includes(next);
        if (isKept) addText(sign + next);
        else if (next !== '\n') addText(next, true);
      } else if (sign === "'" && !isQuoted) {
        addText(this.#readSingleQuoted(), true);
      } else if (sign === '"' && quoting !== 'here') {
        this.at++;
        // Quotes around nothing are a word, too.
        addText('', true);
        parts.push(...this.readParts('double', (end) => end === '"'));
        this.expect('"');
      } else if (sign === '`') {
        parts.push({ type: 'output', script: this.#readBackticks(isQuoted), isQuoted });
      } else if (sign === '$') {
        this.#readDollar(quoting, parts, addText);
      } else {
        const group = isQuoted ? undefined : this.take(PATTERN_GROUP);
        const plain = group ? '*' : this.take(PLAIN);
        if (!plain) this.at++;
        addText(plain ?? sign);
      }
    }
    return parts;
  }

  #readSingleQuoted(): string {
    const end = this.text.indexOf("'", this.at + 1);
    if (end < 0) this.fail();
    const text = this.text.slice(this.at + 1, end);
    this.at = end + 1;
    return text;
  }

  #readBackticks(isQuoted: boolean): Command {
    this.at++;
    const inner = this.take(/(?:\\[^]|[^\\`])*/y) ?? '';
    this.expect('`');
    return this.readElsewhere(inner.replace(isQuoted ? /\\([\\`$"])/g : /\\([\\`$])/g, '$1'));
  }

  #readDollar(quoting: Quoting, parts: Part[], addText: (text: string, isQuoted?: boolean) => void): void {
    const isQuoted = quoting !== 'none';
    const next = this.text[this.at + 1] ?? '';
    const start = this.at;
    this.at++;
    if (next === "'" && !isQuoted) {
      const quoted = this.take(/'(?:\\[^]|[^\\'])*'/y) ?? this.fail();
      addText(readAnsiText(quoted.slice(1, -1)), true);
    } else if (next === '"' && !isQuoted) {
      // A text to translate: the quotes that follow say the rest.
    } else if (next === '(') {
      this.at++;
      parts.push(this.#readNumber() ?? { type: 'output', script: this.readInner(), isQuoted });
    } else if (next === '[') {
      parts.push({ type: 'number', text: this.readIndex() });
    } else if (next === '{') {
      this.at++;
      parts.push(this.#readBraces(quoting));
    } else {
      const name = /\d/.test(next) ? this.take(/\d/y) : this.take(VARIABLE);
      if (name) parts.push({ type: 'variable', name, isQuoted });
      else addText(this.text.slice(start, this.at));
    }
  }

  /** `$((…))`, unless the brackets turn out to be those of commands. */
  #readNumber(): Part | undefined {
    const start = this.at;
    if (this.sign !== '(') return undefined;
    this.at++;
    const text = this.readBalanced('(', ')');
    if (this.text.startsWith('))', this.at)) {
      this.at += 2;
      return { type: 'number', text };
    }
    this.at = start;
    return undefined;
  }

  protected readBalanced(open: string, close: string): Word {
    const start = this.at;
    let depth = 0;
    const parts = this.readParts('double', (sign) => {
      if (sign === open) depth++;
      return sign === close && depth-- === 0;
    });
    return { source: this.text.slice(start, this.at), parts };
  }

  /** `[…]` behind a name. */
  protected readIndex(): Word {
    this.at++;
    const index = this.readBalanced('[', ']');
    this.expect(']');
    return index;
  }

  #readBraces(quoting: Quoting): VariablePart {
    const prefix = this.take(/[#!](?=[\w@*])/y);
    const name = this.take(VARIABLE) ?? this.fail();
    const isQuoted = quoting !== 'none';
    const part = { type: 'variable', name, isQuoted, prefix } as const;
    const readUntil = (ends: string): Word => {
      const start = this.at;
      const parts = this.readParts(quoting, (sign) => ends.includes(sign));
      return { source: this.text.slice(start, this.at), parts };
    };
    const index = this.sign === '[' ? this.readIndex() : undefined;
    const operator = this.take(OPERATOR);
    if (!operator) {
      this.expect('}');
      return { ...part, index };
    }
    const operand = readUntil(operator.startsWith('/') ? '/}' : '}');
    const replacement = this.take(/\//y) ? readUntil('}') : undefined;
    this.expect('}');
    return { ...part, index, operator, operand, replacement };
  }
}
