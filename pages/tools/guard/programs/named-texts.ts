import { readPlaces, readPlacesInText } from './known-places.ts';
import { readTexts, TEXT, unquote } from './quoted-texts.ts';

const QUOTED = String.raw`"""(?:\\[^]|[^\\])*?"""|'''(?:\\[^]|[^\\])*?'''|"(?:\\[^]|[^"\\\n])*"|'(?:\\[^]|[^'\\\n])*'`;
const TEMPLATE = '`(?:\\\\[^]|[^`\\\\])*`';
const LIST = String.raw`\[[\s,]*(?:${TEXT}[\s,]*)*\]`;
/** `TARGET = "build"`, also with a type behind the name. */
const CONSTANT = new RegExp(String.raw`(?<![\w.])(\w+)(?:,\s*\w+)?\s*(?::\s*\w+\s*)?:?=\s*(${TEXT}|${LIST})\s*$`, 's');
/** A longer value is no path and no command. Without an end, names in each other could fill the memory. */
const LONGEST_VALUE = 500;

interface Grammar {
  /** Comments, texts, names that are read, and what stands between statements. */
  readonly token: RegExp;
  /** Puts two texts together. */
  readonly join: RegExp;
  /** Text in double quotes can hold names. */
  readonly fillsQuotes: boolean;
}

const grammar = (comment: string, quoted: string, join: string, fillsQuotes: boolean): Grammar => ({
  token: new RegExp(
    String.raw`(?<comment>${comment})|(?<kind>\b[rbfu]{1,2})?(?<text>${quoted})|(?<name>(?<![\w.])\$?[a-z_]\w*)(?!\s*(?:[(:\w]|=[^=]))|(?<border>[\n;()[\]])`,
    'gim',
  ),
  join: new RegExp(String.raw`(?<=[^\\])"\s*${join}\s*"`, 'g'),
  fillsQuotes,
});
const HASH_COMMENT = String.raw`(?<=^|\s)#[^\n]*`;
const SLASH_COMMENT = String.raw`(?<=^|[\s;{},)])//[^\n]*|/\*[^]{0,5000}?\*/`;
const script = grammar(SLASH_COMMENT, `${QUOTED}|${TEMPLATE}`, String.raw`\+`, false);
const withSigils = grammar(HASH_COMMENT, QUOTED, String.raw`\.`, true);
const others = grammar(HASH_COMMENT, QUOTED, String.raw`\+`, true);

function grammarOf(program: string): Grammar {
  if (/^(?:node(?:js)?|deno|bun|go|tsx|ts-node|groovy)$/.test(program)) return script;
  return /^(?:perl|php)/.test(program) ? withSigils : others;
}

/** Where names stand in a text, in the ways of all these languages: `{name}`, `${name}`, `#{name}`, `$name`. */
const NAME_IN_TEXT = /[$#]?\{\s*\$?(\w+)\s*\}|\$(\w+)/g;

/** The statements of a program: what stands in brackets belongs together. */
function cutStatements(code: string, { token }: Grammar): string[] {
  const ends: number[] = [];
  let depth = 0;
  for (const { index, groups: { border } = {} } of code.matchAll(token)) {
    if (!border) continue;
    if (/[([]/.test(border)) depth++;
    else if (/[)\]]/.test(border)) depth--;
    else if (depth <= 0) ends.push(index);
  }
  return [0, ...ends].map((start, at) => code.slice(start, ends[at]));
}

/** A program with texts in place of the names that stand for them, all in double quotes, and without comments. */
export function nameTexts(code: string, program: string): string {
  const { token, join, fillsQuotes } = grammarOf(program);
  const texts = new Map<string, string>();

  const fill = (text: string, kind: string) => {
    const plain = /r/i.test(kind) ? text.replace(/^["']+|["']+$/g, '') : unquote(text);
    const hasNames = text.startsWith('`') || /f/i.test(kind) || (fillsQuotes && text.startsWith('"'));
    if (!hasNames) return plain;
    return readPlacesInText(plain).replace(NAME_IN_TEXT, (all, first?: string, second = '') => {
      const known = texts.get(first ?? second);
      return known?.startsWith('"') ? readTexts(known).join('') : all;
    });
  };
  const nameIn = (statement: string) =>
    statement.replace(token, (all: string, ...rest) => {
      const [at, , groups] = rest.slice(-3) as [number, string, Partial<Record<string, string>>];
      const { text, kind = '', name, comment } = groups;
      if (comment) return '';
      if (text) return JSON.stringify(fill(text, kind));
      const known = texts.get(name?.replace('$', '') ?? '') ?? all;
      // What is done with a list by its name is done to that list.
      return known.startsWith('[') && statement[at + all.length] === '.' ? all : known;
    });

  return cutStatements(code, grammarOf(program))
    .map((statement) => {
      const read = readPlaces(nameIn(statement), join);
      const [, name, value = ''] = CONSTANT.exec(read) ?? [];
      if (name && value.length <= LONGEST_VALUE) texts.set(name, value);
      return read;
    })
    .join('');
}
