import { Cursor, readAll, readInner } from './cursor.ts';
import { readRedirect, readSimple, readWords, skipBlanks, skipLines } from './read-simple.ts';
import { readBalanced, readWord } from './read-word.ts';
import type { Command, Redirect, Word } from './shell-syntax.ts';

const FUNCTION_NAME = /[^\s;&|()<>$'"`=]+(?=[ \t]*\([ \t]*\))/y;
const KEYWORD =
  /(?:if|then|elif|else|fi|while|until|for|select|do|done|case|esac|function|time|coproc|\{|\}|\[\[)(?![^\s;&|()<>])/y;
/** Keywords that end the commands in front of them. */
const CLOSING = /^(?:then|elif|else|fi|do|done|esac|\})$/;

function peekKeyword(cursor: Cursor): string | undefined {
  const start = cursor.at;
  const keyword = cursor.take(KEYWORD);
  cursor.at = start;
  return keyword;
}

function readCompound(cursor: Cursor): Command | undefined {
  const start = cursor.at;
  if (cursor.sign === '(') return readBrackets(cursor);
  const keyword = cursor.take(KEYWORD);
  switch (keyword) {
    case '{':
      return readUntil(cursor, '}');
    case 'if':
      return readBranch(cursor);
    case 'while':
    case 'until':
      return { type: 'loop', condition: readUntil(cursor, 'do'), body: readUntil(cursor, 'done') };
    case 'for':
    case 'select':
      return readFor(cursor);
    case 'case':
      return readChoice(cursor);
    case '[[':
      return readTest(cursor, start);
    case 'time':
      cursor.take(/[ \t]+-p(?=\s)/y);
      return readPipeline(cursor);
    case 'coproc':
      cursor.take(/[ \t]+\w+(?=[ \t]+[{(])/y);
      return { type: 'subshell', body: readPipeline(cursor) };
    case 'function': {
      skipBlanks(cursor);
      const name = cursor.take(/[^\s(){}]+(?=[\s(){])/y) ?? cursor.fail();
      const found = readFunction(cursor, name);
      // For zsh there can be several names.
      return found.body.type === 'simple' ? cursor.fail() : found;
    }
    case undefined: {
      const name = cursor.take(FUNCTION_NAME);
      return name ? readFunction(cursor, name) : undefined;
    }
    default:
      return cursor.fail();
  }
}

function readUntil(cursor: Cursor, keyword: string): Command {
  const body = readSequence(cursor);
  skipLines(cursor);
  if (cursor.take(KEYWORD) !== keyword) cursor.fail();
  return body;
}

/** `(…)`, or a sum in `((…))`. */
function readBrackets(cursor: Cursor): Command {
  const start = cursor.at;
  const sum = cursor.take(/\(\(/y) && readSum(cursor, start);
  if (sum) return sum;
  cursor.at = start + 1;
  return { type: 'subshell', body: readInner(cursor) };
}

function readSum(cursor: Cursor, start = cursor.at): Command | undefined {
  const text = readBalanced(cursor, '(', ')');
  if (!cursor.take(/\)\)/y)) return undefined;
  return { type: 'test', source: cursor.text.slice(start, cursor.at), words: [text], isNumeric: true };
}

function readBranch(cursor: Cursor): Command {
  const condition = readUntil(cursor, 'then');
  const body = readSequence(cursor);
  skipLines(cursor);
  const keyword = cursor.take(KEYWORD);
  if (keyword === 'fi') return { type: 'branch', condition, body };
  if (keyword === 'elif') return { type: 'branch', condition, body, otherwise: readBranch(cursor) };
  if (keyword !== 'else') cursor.fail();
  return { type: 'branch', condition, body, otherwise: readUntil(cursor, 'fi') };
}

function readFor(cursor: Cursor): Command {
  skipBlanks(cursor);
  if (cursor.take(/\(\(/y)) {
    const condition = readSum(cursor) ?? cursor.fail();
    return { type: 'loop', condition, body: readBody(cursor) };
  }
  const name = cursor.take(/\w+/y) ?? cursor.fail();
  skipLines(cursor);
  const items = cursor.take(/in(?=[\s;])/y) ? readWords(cursor) : undefined;
  return { type: 'for', name, items, body: readBody(cursor) };
}

function readBody(cursor: Cursor): Command {
  skipBlanks(cursor);
  cursor.take(/;/y);
  skipLines(cursor);
  const keyword = cursor.take(KEYWORD);
  if (keyword === 'do') return readUntil(cursor, 'done');
  return keyword === '{' ? readUntil(cursor, '}') : cursor.fail();
}

function readChoice(cursor: Cursor): Command {
  skipBlanks(cursor);
  const words = [readWord(cursor) ?? cursor.fail()];
  skipLines(cursor);
  cursor.expect('in');
  const bodies: Command[] = [];
  for (skipLines(cursor); peekKeyword(cursor) !== 'esac'; skipLines(cursor)) {
    cursor.take(/\(/y);
    do words.push(...readWords(cursor));
    while (cursor.take(/\|/y));
    cursor.expect(')');
    bodies.push(readSequence(cursor));
    skipLines(cursor);
    if (!cursor.take(/;;&?|;&/y)) break;
  }
  skipLines(cursor);
  cursor.expect('esac');
  return { type: 'choice', words, bodies };
}

/** In a test the signs of the shell are those of the test, and behind `=~` stands a pattern. */
function readTest(cursor: Cursor, start: number): Command {
  const words: Word[] = [];
  for (;;) {
    skipLines(cursor);
    const isPattern = words.at(-1)?.source === '=~';
    let depth = 0;
    const word = readWord(cursor, (sign) => {
      if (!isPattern) return /[\s;&|()<>]/.test(sign);
      if (sign === '(') depth++;
      if (sign === ')') depth--;
      return /\s/.test(sign) && depth <= 0;
    });
    if (word?.source === ']]') break;
    if (word) words.push(word);
    else if (!cursor.take(/&&|\|\||[()<>]/y)) cursor.fail();
  }
  return { type: 'test', source: cursor.text.slice(start, cursor.at), words, isNumeric: false };
}

function readFunction(cursor: Cursor, name: string): Extract<Command, { type: 'function' }> {
  cursor.take(/[ \t]*\([ \t]*\)/y);
  skipLines(cursor);
  return { type: 'function', name, body: parseCommand(cursor) };
}

function readSequence(cursor: Cursor): Command {
  const steps: { command: Command; isInBackground: boolean }[] = [];
  for (;;) {
    skipLines(cursor);
    const isAtEnd = !cursor.sign || /^(?:\)|;[;&])/.test(cursor.text.slice(cursor.at, cursor.at + 2));
    if (isAtEnd || CLOSING.test(peekKeyword(cursor) ?? '')) break;
    const command = readChain(cursor);
    skipBlanks(cursor);
    const end = cursor.take(/;(?![;&])|&[!|]?(?!&)/y);
    steps.push({ command, isInBackground: end?.startsWith('&') ?? false });
    if (!end && cursor.sign !== '\n') break;
  }
  return { type: 'sequence', steps };
}

function readChain(cursor: Cursor): Command {
  let left = readPipeline(cursor);
  for (;;) {
    skipBlanks(cursor);
    const operator = cursor.take(/&&|\|\|/y);
    if (!operator) return left;
    skipLines(cursor);
    left = { type: 'chain', left, operator: operator as '&&' | '||', right: readPipeline(cursor) };
  }
}

function readPipeline(cursor: Cursor): Command {
  skipBlanks(cursor);
  const start = cursor.at;
  if (cursor.take(/!(?=[\s(])/y)) return { type: 'negation', command: readPipeline(cursor) };
  const first = parseCommand(cursor);
  const others: Command[] = [];
  for (;;) {
    skipBlanks(cursor);
    if (!cursor.take(/\|&?(?!\|)/y)) break;
    skipLines(cursor);
    others.push(parseCommand(cursor));
  }
  if (others.length === 0) return first;
  return { type: 'pipeline', source: cursor.text.slice(start, cursor.at).trim(), commands: [first, ...others] };
}

function parseCommand(cursor: Cursor): Command {
  const command = readCompound(cursor);
  if (!command) return readSimple(cursor);
  const redirects: Redirect[] = [];
  for (let redirect = readRedirect(cursor); redirect; redirect = readRedirect(cursor)) redirects.push(redirect);
  return redirects.length > 0 ? { type: 'redirected', command, redirects } : command;
}

/** Reads a text as a Unix shell would. Throws `UnreadableText` for one that it would refuse. */
export const parseScript = (text: string): Command => readAll(new Cursor(text, readSequence));
