import { CompoundParser } from './compound-parser.ts';
import type { Command, Redirect, Word } from './shell-syntax.ts';

/** Keywords that end the commands in front of them. */
const CLOSING = /^(?:then|elif|else|fi|do|done|esac|\})$/;
/** More brackets in each other than a person writes. */
const MAX_DEPTH = 100;

/** Reads the commands of a text as a Unix shell does. */
class ScriptParser extends CompoundParser {
  #depth = 0;

  readAll(): Command {
    const script = this.readSequence();
    if (this.at < this.text.length) this.fail();
    return script;
  }

  protected readInner(): Command {
    if (++this.#depth > MAX_DEPTH) throw new RangeError('Too many brackets in each other');
    const outer = this.openHeres;
    this.openHeres = [];
    const script = this.readSequence();
    this.expect(')');
    this.openHeres = outer;
    this.#depth--;
    return script;
  }

  protected readElsewhere = (text: string): Command => new ScriptParser(text).readAll();

  protected readHereText = (text: string): Word => ({
    source: text,
    parts: new ScriptParser(text).readParts('here', () => false),
  });

  protected readSequence(): Command {
    const steps: { command: Command; isInBackground: boolean }[] = [];
    for (;;) {
      this.skipLines();
      const isAtEnd = !this.sign || /^(?:\)|;[;&])/.test(this.text.slice(this.at, this.at + 2));
      if (isAtEnd || CLOSING.test(this.peekKeyword() ?? '')) break;
      const command = this.#readChain();
      this.skipBlanks();
      const end = this.take(/;(?![;&])|&[!|]?(?!&)/y);
      steps.push({ command, isInBackground: end?.startsWith('&') ?? false });
      if (!end && this.sign !== '\n') break;
    }
    return { type: 'sequence', steps };
  }

  #readChain(): Command {
    let left = this.readPipeline();
    for (;;) {
      this.skipBlanks();
      const operator = this.take(/&&|\|\|/y);
      if (!operator) return left;
      this.skipLines();
      left = { type: 'chain', left, operator: operator as '&&' | '||', right: this.readPipeline() };
    }
  }

  protected readPipeline(): Command {
    this.skipBlanks();
    const start = this.at;
    if (this.take(/!(?=[\s(])/y)) return { type: 'negation', command: this.readPipeline() };
    const first = this.readCommand();
    const others: Command[] = [];
    for (;;) {
      this.skipBlanks();
      if (!this.take(/\|&?(?!\|)/y)) break;
      this.skipLines();
      others.push(this.readCommand());
    }
    if (others.length === 0) return first;
    return { type: 'pipeline', source: this.text.slice(start, this.at).trim(), commands: [first, ...others] };
  }

  protected readCommand(): Command {
    const command = this.readCompound();
    if (!command) return this.readSimple();
    const redirects: Redirect[] = [];
    for (let redirect = this.readRedirect(); redirect; redirect = this.readRedirect()) redirects.push(redirect);
    return redirects.length > 0 ? { type: 'redirected', command, redirects } : command;
  }
}

/** Reads a text as a Unix shell would. Throws `UnreadableText` for one that it would refuse. */
export const parseScript = (text: string): Command => new ScriptParser(text).readAll();
