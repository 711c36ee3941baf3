import type { Command, Word } from './shell-syntax.ts';
import { SimpleParser } from './simple-parser.ts';

const FUNCTION_NAME = /[^\s;&|()<>$'"`=]+(?=[ \t]*\([ \t]*\))/y;
const KEYWORD =
  /(?:if|then|elif|else|fi|while|until|for|select|do|done|case|esac|function|time|coproc|\{|\}|\[\[)(?![^\s;&|()<>])/y;

/** Reads commands that hold others: conditions, loops, functions, tests. */
export abstract class CompoundParser extends SimpleParser {
  protected abstract readSequence(): Command;
  protected abstract readPipeline(): Command;
  protected abstract readCommand(): Command;

  protected peekKeyword(): string | undefined {
    const start = this.at;
    const keyword = this.take(KEYWORD);
    this.at = start;
    return keyword;
  }

  protected readCompound(): Command | undefined {
    const start = this.at;
    if (this.sign === '(') return this.#readBrackets();
    const keyword = this.take(KEYWORD);
    switch (keyword) {
      case '{':
        return this.#readUntil('}');
      case 'if':
        return this.#readBranch();
      case 'while':
      case 'until':
        return { type: 'loop', condition: this.#readUntil('do'), body: this.#readUntil('done') };
      case 'for':
      case 'select':
        return this.#readFor();
      case 'case':
        return this.#readChoice();
      case '[[':
        return this.#readTest(start);
      case 'time':
        this.take(/[ \t]+-p(?=\s)/y);
        return this.readPipeline();
      case 'coproc':
        this.take(/[ \t]+\w+(?=[ \t]+[{(])/y);
        return { type: 'subshell', body: this.readPipeline() };
      case 'function':
        this.skipBlanks();
        return this.#readFunction(this.take(/[^\s(){}]+/y));
      case undefined:
        return this.#readFunction(this.take(FUNCTION_NAME));
      default:
        return this.fail();
    }
  }

  #readUntil(keyword: string): Command {
    const body = this.readSequence();
    this.skipLines();
    if (this.take(KEYWORD) !== keyword) this.fail();
    return body;
  }

  /** `(…)`, or a sum in `((…))`. */
  #readBrackets(): Command {
    const start = this.at;
    const sum = this.take(/\(\(/y) && this.#readSum(start);
    if (sum) return sum;
    this.at = start + 1;
    return { type: 'subshell', body: this.readInner() };
  }

  #readSum(start = this.at): Command | undefined {
    const text = this.readBalanced('(', ')');
    if (!this.take(/\)\)/y)) return undefined;
    return { type: 'test', source: this.text.slice(start, this.at), words: [text], isNumeric: true };
  }

  #readBranch(): Command {
    const condition = this.#readUntil('then');
    const body = this.readSequence();
    this.skipLines();
    const keyword = this.take(KEYWORD);
    if (keyword === 'fi') return { type: 'branch', condition, body };
    if (keyword === 'elif') return { type: 'branch', condition, body, otherwise: this.#readBranch() };
    if (keyword !== 'else') this.fail();
    return { type: 'branch', condition, body, otherwise: this.#readUntil('fi') };
  }

  #readFor(): Command {
    this.skipBlanks();
    if (this.take(/\(\(/y)) {
      const condition = this.#readSum() ?? this.fail();
      return { type: 'loop', condition, body: this.#readBody() };
    }
    const name = this.take(/\w+/y) ?? this.fail();
    this.skipLines();
    const items = this.take(/in(?=[\s;])/y) ? this.readWords() : undefined;
    return { type: 'for', name, items, body: this.#readBody() };
  }

  #readBody(): Command {
    this.skipBlanks();
    this.take(/;/y);
    this.skipLines();
    const keyword = this.take(KEYWORD);
    if (keyword === 'do') return this.#readUntil('done');
    return keyword === '{' ? this.#readUntil('}') : this.fail();
  }

  #readChoice(): Command {
    this.skipBlanks();
    const words = [this.readWord() ?? this.fail()];
    this.skipLines();
    this.expect('in');
    const bodies: Command[] = [];
    for (this.skipLines(); this.peekKeyword() !== 'esac'; this.skipLines()) {
      this.take(/\(/y);
      do words.push(...this.readWords());
      while (this.take(/\|/y));
      this.expect(')');
      bodies.push(this.readSequence());
      this.skipLines();
      if (!this.take(/;;&?|;&/y)) break;
    }
    this.skipLines();
    this.expect('esac');
    return { type: 'choice', words, bodies };
  }

  /** In a test the signs of the shell are those of the test, and behind `=~` stands a pattern. */
  #readTest(start: number): Command {
    const words: Word[] = [];
    for (;;) {
      this.skipLines();
      const isPattern = words.at(-1)?.source === '=~';
      let depth = 0;
      const word = this.readWord((sign) => {
        if (!isPattern) return /[\s;&|()<>]/.test(sign);
        if (sign === '(') depth++;
        if (sign === ')') depth--;
        return /\s/.test(sign) && depth <= 0;
      });
      if (word?.source === ']]') break;
      if (word) words.push(word);
      else if (!this.take(/&&|\|\||[()<>]/y)) this.fail();
    }
    return { type: 'test', source: this.text.slice(start, this.at), words, isNumeric: false };
  }

  #readFunction(name: string | undefined): Command | undefined {
    if (!name) return undefined;
    this.take(/[ \t]*\([ \t]*\)/y);
    this.skipLines();
    return { type: 'function', name, body: this.readCommand() };
  }
}
