import type { Assignment, Command, Redirect, Word } from './shell-syntax.ts';
import { WordParser } from './word-parser.ts';

const REDIRECT = /(?:\d+|\{\w+\})?(?:<<<|<<-?|<>|<&|<(?!\()|&>>?|>>|>\||>&|>(?!\())/y;
const ASSIGNMENT = /[A-Za-z_]\w*(?=\+?=|\[[^\]\n]*\]\+?=)/y;
const FUNCTION_NAME = /[^\s;&|()<>$'"`=]+(?=[ \t]*\([ \t]*\))/y;
const KEYWORD =
  /(?:if|then|elif|else|fi|while|until|for|select|do|done|case|esac|function|time|coproc|\{|\}|\[\[)(?![^\s;&|()<>])/y;
/** Commands whose arguments can be assignments with lists. */
const DECLARATION = /^(?:declare|typeset|local|export|readonly)$/;

/** Reads the commands of a text as a Unix shell does. Throws for a text that is none. */
class ScriptParser extends WordParser {
  /** Those whose lines begin after the current one. */
  #openHeres: Redirect[] = [];

  readAll(): Command {
    const script = this.#readSequence();
    if (this.at < this.text.length) this.fail();
    return script;
  }

  protected readInner(end: ')'): Command {
    const outer = this.#openHeres;
    this.#openHeres = [];
    const script = this.#readSequence();
    this.expect(end);
    this.#openHeres = outer;
    return script;
  }

  protected readElsewhere = (text: string): Command => new ScriptParser(text).readAll();

  /** Blanks, comments and joined lines. */
  #skipBlanks(): void {
    this.take(/(?:[ \t\r]|\\\r?\n)+/y);
    if (this.sign === '#') this.take(/#.*/y);
  }

  #skipLines(): void {
    this.#skipBlanks();
    while (this.sign === '\n') {
      this.at++;
      for (const here of this.#openHeres.splice(0)) this.#readHere(here);
      this.#skipBlanks();
    }
  }

  #readHere(redirect: Redirect): void {
    const { source } = redirect.target;
    const end = source.replace(/["'\\]/g, '');
    const isIndented = redirect.operator.endsWith('-');
    const lines: string[] = [];
    while (this.at < this.text.length) {
      const line = this.take(/.*/y) ?? '';
      this.at++;
      const plain = isIndented ? line.replace(/^\t+/, '') : line;
      if (plain === end) break;
      lines.push(`${plain}\n`);
    }
    const text = lines.join('');
    redirect.lines = /["'\\]/.test(source)
      ? { source: text, parts: [{ type: 'text', text, isQuoted: true }] }
      : new ScriptParser(text).readHereText();
  }

  readHereText = (): Word => ({ source: this.text, parts: this.readParts('here', () => false) });

  #peekKeyword(): string | undefined {
    const start = this.at;
    const keyword = this.take(KEYWORD);
    this.at = start;
    return keyword;
  }

  #takeKeyword(keyword: string): void {
    this.#skipLines();
    if (this.#peekKeyword() !== keyword) this.fail();
    this.at += keyword.length;
  }

  #readSequence(): Command {
    const steps: { command: Command; isInBackground: boolean }[] = [];
    for (;;) {
      this.#skipLines();
      const isAtEnd = !this.sign || this.sign === ')' || /^;[;&]/.test(this.text.slice(this.at, this.at + 2));
      if (isAtEnd || /^(?:then|elif|else|fi|do|done|esac|\})$/.test(this.#peekKeyword() ?? '')) break;
      const command = this.#readChain();
      this.#skipBlanks();
      const end = this.take(/;(?![;&])|&[!|]?(?!&)/y);
      steps.push({ command, isInBackground: end?.startsWith('&') ?? false });
      if (!end && this.sign !== '\n') break;
    }
    return { type: 'sequence', steps };
  }

  #readChain(): Command {
    let left = this.#readPipeline();
    for (;;) {
      this.#skipBlanks();
      const operator = this.take(/&&|\|\|/y);
      if (!operator) return left;
      this.#skipLines();
      left = { type: 'chain', left, operator: operator as '&&' | '||', right: this.#readPipeline() };
    }
  }

  #readPipeline(): Command {
    this.#skipBlanks();
    const start = this.at;
    if (this.take(/!(?=[\s(])/y)) return { type: 'negation', command: this.#readPipeline() };
    const commands = [this.#readCommand()];
    for (;;) {
      this.#skipBlanks();
      if (!this.take(/\|&?(?!\|)/y)) break;
      this.#skipLines();
      commands.push(this.#readCommand());
    }
    const [first] = commands;
    if (commands.length === 1 && first) return first;
    return { type: 'pipeline', source: this.text.slice(start, this.at).trim(), commands };
  }

  #readCommand(): Command {
    const command = this.#readCompound();
    if (!command) return this.#readSimple();
    const redirects: Redirect[] = [];
    for (let redirect = this.#readRedirect(); redirect; redirect = this.#readRedirect()) redirects.push(redirect);
    return redirects.length > 0 ? { type: 'redirected', command, redirects } : command;
  }

  #readCompound(): Command | undefined {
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
        return this.#readPipeline();
      case 'coproc':
        this.take(/[ \t]+\w+(?=[ \t]+[{(])/y);
        return { type: 'subshell', body: this.#readPipeline() };
      case 'function':
        this.#skipBlanks();
        return this.#readFunction(this.take(/[^\s(){}]+/y));
      case undefined:
        return this.#readFunction(this.take(FUNCTION_NAME));
      default:
        return this.fail();
    }
  }

  #readUntil(keyword: string): Command {
    const body = this.#readSequence();
    this.#takeKeyword(keyword);
    return body;
  }

  /** `(…)`, or a sum in `((…))`. */
  #readBrackets(): Command {
    const start = this.at;
    this.at++;
    if (this.sign === '(') {
      this.at++;
      const text = this.readBalanced('(', ')');
      if (this.take(/\)\)/y)) {
        return { type: 'test', source: this.text.slice(start, this.at), words: [text], isNumeric: true };
      }
      this.at = start + 1;
    }
    return { type: 'subshell', body: this.readInner(')') };
  }

  #readBranch(): Command {
    const condition = this.#readUntil('then');
    const then = this.#readSequence();
    this.#skipLines();
    const keyword = this.take(KEYWORD);
    if (keyword === 'fi') return { type: 'branch', condition, then };
    if (keyword === 'elif') return { type: 'branch', condition, then, otherwise: this.#readBranch() };
    if (keyword !== 'else') this.fail();
    return { type: 'branch', condition, then, otherwise: this.#readUntil('fi') };
  }

  #readFor(): Command {
    this.#skipBlanks();
    if (this.take(/\(\(/y)) {
      const condition = this.#readSum();
      this.take(/[ \t]*;/y);
      return { type: 'loop', condition, body: this.#readBody() };
    }
    const name = this.take(/\w+/y) ?? this.fail();
    this.#skipLines();
    const items = this.take(/in(?=[\s;])/y) ? this.#readWords() : undefined;
    this.#skipBlanks();
    this.take(/;/y);
    return { type: 'for', name, items, body: this.#readBody() };
  }

  #readSum(): Command {
    const text = this.readBalanced('(', ')');
    this.expect('))');
    return { type: 'test', source: text.source, words: [text], isNumeric: true };
  }

  #readBody(): Command {
    this.#skipLines();
    const keyword = this.take(KEYWORD);
    if (keyword === 'do') return this.#readUntil('done');
    return keyword === '{' ? this.#readUntil('}') : this.fail();
  }

  #readWords(): Word[] {
    const words: Word[] = [];
    for (;;) {
      this.#skipBlanks();
      const word = this.readWord();
      if (!word) return words;
      words.push(word);
    }
  }

  #readChoice(): Command {
    this.#skipBlanks();
    const subject = this.readWord() ?? this.fail();
    this.#skipLines();
    this.expect('in');
    const bodies: Command[] = [];
    for (;;) {
      this.#skipLines();
      if (this.#peekKeyword() === 'esac') break;
      this.take(/\(/y);
      do this.#readWords();
      while (this.take(/\|/y));
      this.expect(')');
      bodies.push(this.#readSequence());
      this.#skipLines();
      if (!this.take(/;;&?|;&/y)) break;
    }
    this.#takeKeyword('esac');
    return { type: 'choice', subject, bodies };
  }

  /** In a test the signs of the shell are those of the test, and behind `=~` stands a pattern. */
  #readTest(start: number): Command {
    const words: Word[] = [];
    for (;;) {
      this.#skipLines();
      const isPattern = words.at(-1)?.source === '=~';
      let depth = 0;
      const word = this.readWord((sign) => {
        if (isPattern && sign === '(') depth++;
        if (isPattern && sign === ')') depth--;
        return isPattern ? /\s/.test(sign) && depth <= 0 : /[\s;&|()<>]/.test(sign);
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
    this.#skipLines();
    return { type: 'function', name, body: this.#readCommand() };
  }

  #readRedirect(): Redirect | undefined {
    this.#skipBlanks();
    const sign = this.take(REDIRECT);
    if (!sign) return undefined;
    const operator = sign.replace(/^(?:\d+|\{\w+\})/, '');
    this.#skipBlanks();
    const target = this.readWord() ?? this.fail();
    const redirect = { operator, stream: sign.slice(0, -operator.length), target };
    if (/^<<-?$/.test(operator)) this.#openHeres.push(redirect);
    return redirect;
  }

  #readSimple(): Command {
    const start = this.at;
    const assignments: Assignment[] = [];
    const words: Word[] = [];
    const redirects: Redirect[] = [];
    for (;;) {
      const redirect = this.#readRedirect();
      if (redirect) {
        redirects.push(redirect);
        continue;
      }
      const mayAssign = words.length === 0 || DECLARATION.test(words[0]?.source ?? '');
      const assignment = mayAssign ? this.#readAssignment() : undefined;
      const word = assignment ? undefined : this.readWord();
      if (assignment) assignments.push(assignment);
      else if (word) words.push(word);
      else break;
    }
    if (this.at === start) this.fail();
    return { type: 'simple', source: this.text.slice(start, this.at).trim(), assignments, words, redirects };
  }

  #readAssignment(): Assignment | undefined {
    const name = this.take(ASSIGNMENT);
    if (!name) return undefined;
    let index: Word | undefined;
    if (this.take(/\[/y)) {
      index = this.readBalanced('[', ']');
      this.expect(']');
    }
    const isAdded = this.take(/\+?=/y) === '+=';
    const isList = this.take(/\(/y) !== undefined;
    if (!isList) {
      const value = this.readWord() ?? { source: '', parts: [] };
      return { name, index, isAdded, values: [value], isList };
    }
    const values: Word[] = [];
    for (this.#skipLines(); this.sign !== ')'; this.#skipLines()) {
      this.take(/\[[^\]\n]*\]=/y);
      values.push(this.readWord() ?? this.fail());
    }
    this.at++;
    return { name, index, isAdded, values, isList };
  }
}

export const parseScript = (text: string): Command => new ScriptParser(text).readAll();
