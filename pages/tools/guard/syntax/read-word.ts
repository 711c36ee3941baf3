import { readAnsiText } from './ansi-text.ts';
import { Cursor, readAll, readInner } from './cursor.ts';
import type { Command, Part, VariablePart, Word } from './shell-syntax.ts';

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

/** A word, if one begins here. */
export function readWord(cursor: Cursor, isEnd: IsEnd = (sign) => WORD_ENDS.includes(sign)): Word | undefined {
  const start = cursor.at;
  const parts = readParts(cursor, 'none', isEnd);
  return cursor.at === start ? undefined : { source: cursor.text.slice(start, cursor.at), parts };
}

export function readParts(cursor: Cursor, quoting: Quoting, isEnd: IsEnd): Part[] {
  const parts: Part[] = [];
  const isQuoted = quoting !== 'none';
  const addText = (text: string, isTextQuoted = isQuoted) => {
    const last = parts.at(-1);
    if (last?.type === 'text' && last.isQuoted === isTextQuoted) {
      parts[parts.length - 1] = { ...last, text: last.text + text };
    } else parts.push({ type: 'text', text, isQuoted: isTextQuoted });
  };
  while (cursor.at < cursor.text.length) {
    const { sign } = cursor;
    const next = cursor.text[cursor.at + 1] ?? '';
    const isProcess = !isQuoted && /[<>]/.test(sign) && next === '(';
    if (!isProcess && isEnd(sign, next)) break;
    if (isProcess) {
      cursor.at += 2;
      parts.push({ type: 'process', script: readInner(cursor) });
    } else if (sign === '\\') {
      cursor.at += 2;
      const isKept = isQuoted && !(quoting === 'here' ? '$`\\\n' : '$`"\\\n').includes(next);
      if (isKept) addText(sign + next);
      else if (next !== '\n') addText(next, true);
    } else if (sign === "'" && !isQuoted) {
      addText(readSingleQuoted(cursor), true);
    } else if (sign === '"' && quoting !== 'here') {
      cursor.at++;
      const inner = readParts(cursor, 'double', (end) => end === '"');
      // Quotes around nothing are a word, too; around `$@` they are as many as there are arguments.
      if (inner.length > 0) parts.push(...inner);
      else addText('', true);
      cursor.expect('"');
    } else if (sign === '`') {
      parts.push({ type: 'output', script: readBackticks(cursor, isQuoted), isQuoted });
    } else if (sign === '$') {
      readDollar(cursor, quoting, parts, addText);
    } else {
      const group = isQuoted ? undefined : cursor.take(PATTERN_GROUP);
      const plain = group ? '*' : cursor.take(PLAIN);
      if (!plain) cursor.at++;
      addText(plain ?? sign);
    }
  }
  return parts;
}

function readSingleQuoted(cursor: Cursor): string {
  const end = cursor.text.indexOf("'", cursor.at + 1);
  if (end < 0) cursor.fail();
  const text = cursor.text.slice(cursor.at + 1, end);
  cursor.at = end + 1;
  return text;
}

function readBackticks(cursor: Cursor, isQuoted: boolean): Command {
  cursor.at++;
  const inner = cursor.take(/(?:\\[^]|[^\\`])*/y) ?? '';
  cursor.expect('`');
  const script = inner.replace(isQuoted ? /\\([\\`$"])/g : /\\([\\`$])/g, '$1');
  return readAll(new Cursor(script, cursor.readCommands));
}

function readDollar(
  cursor: Cursor,
  quoting: Quoting,
  parts: Part[],
  addText: (text: string, isQuoted?: boolean) => void,
): void {
  const isQuoted = quoting !== 'none';
  const next = cursor.text[cursor.at + 1] ?? '';
  const start = cursor.at;
  // For zsh it is another form of "$name".
  if (!isQuoted && /[=~^+]/.test(next) && /\w/.test(cursor.text[start + 2] ?? '')) cursor.fail();
  cursor.at++;
  if (next === "'" && !isQuoted) {
    const quoted = cursor.take(/'(?:\\[^]|[^\\'])*'/y) ?? cursor.fail();
    addText(readAnsiText(quoted.slice(1, -1)), true);
  } else if (next === '"' && !isQuoted) {
    // A text to translate: the quotes that follow say the rest.
  } else if (next === '(') {
    cursor.at++;
    parts.push(readNumber(cursor) ?? { type: 'output', script: readInner(cursor), isQuoted });
  } else if (next === '[') {
    parts.push({ type: 'number', text: readIndex(cursor) });
  } else if (next === '{') {
    cursor.at++;
    parts.push(readBraces(cursor, quoting));
  } else {
    const name = /\d/.test(next) ? cursor.take(/\d/y) : cursor.take(VARIABLE);
    if (name) parts.push({ type: 'variable', name, isQuoted });
    else addText(cursor.text.slice(start, cursor.at));
  }
}

/** `$((…))`, unless the brackets turn out to be those of commands. */
function readNumber(cursor: Cursor): Part | undefined {
  const start = cursor.at;
  if (cursor.sign !== '(') return undefined;
  cursor.at++;
  const text = readBalanced(cursor, '(', ')');
  if (cursor.text.startsWith('))', cursor.at)) {
    cursor.at += 2;
    return { type: 'number', text };
  }
  cursor.at = start;
  return undefined;
}

export function readBalanced(cursor: Cursor, open: string, close: string): Word {
  const start = cursor.at;
  let depth = 0;
  const parts = readParts(cursor, 'double', (sign) => {
    if (sign === open) depth++;
    return sign === close && depth-- === 0;
  });
  return { source: cursor.text.slice(start, cursor.at), parts };
}

/** `[…]` behind a name. */
export function readIndex(cursor: Cursor): Word {
  cursor.at++;
  const index = readBalanced(cursor, '[', ']');
  cursor.expect(']');
  return index;
}

function readBraces(cursor: Cursor, quoting: Quoting): VariablePart {
  const prefix = cursor.take(/[#!](?=[\w@*])/y);
  const name = cursor.take(VARIABLE) ?? cursor.fail();
  const isQuoted = quoting !== 'none';
  const part = { type: 'variable', name, isQuoted, prefix } as const;
  const readUntil = (ends: string): Word => {
    const start = cursor.at;
    const parts = readParts(cursor, quoting, (sign) => ends.includes(sign));
    return { source: cursor.text.slice(start, cursor.at), parts };
  };
  const index = cursor.sign === '[' ? readIndex(cursor) : undefined;
  const operator = cursor.take(OPERATOR);
  if (!operator) {
    cursor.expect('}');
    return { ...part, index };
  }
  const operand = readUntil(operator.startsWith('/') ? '/}' : '}');
  const replacement = cursor.take(/\//y) ? readUntil('}') : undefined;
  cursor.expect('}');
  return { ...part, index, operator, operand, replacement };
}
