import { readTexts, TEXT } from './quoted-texts.ts';

/** The user's folder, where a program asks for it. Written so, it is told from a "~" that somebody typed. */
export const ASKED_HOME = '~/.';

const HOME = [
  String.raw`\b(?:pathlib\.)?Path\.home\(\)`,
  String.raw`\b(?:(?:\w+\.){1,3}|require\(["'](?:node:)?os["']\)\.)?(?:homedir|UserHomeDir)\(\)`,
  String.raw`\bDir\.home\b`,
  String.raw`\bpwd\.getpw\w+\(.{0,40}?\)\.pw_dir\b`,
  String.raw`\b(?:\w+\.){0,2}(?:expanduser|expand_path)\(\s*["']~["']\s*\)`,
  String.raw`\b(?:os\.|process\.)?(?:environ|env|ENV)(?:\.HOME\b|\[["']HOME["']\])`,
  String.raw`\$_SERVER\[["']HOME["']\]`,
  String.raw`\b(?:os\.|Deno\.)?(?:environ\.get|env\.get|getenv|Getenv)\(\s*["']HOME["'][^()]*\)`,
].join('|');
/** Where a program runs. */
const HERE = String.raw`\b(?:os\.|process\.)?(?:getcwd|Getwd|cwd)\(\)|\b(?:pathlib\.)?Path\.cwd\(\)|\bDir\.pwd\b`;

/** A text that says a place by these. */
const PLACE = String.raw`"(?:~/\.|\.{1,2})(?:/[^"]*)?"`;
const UP = String.raw`"(\.{1,2}(?:/\.\.)*)"`;
/** Before the name of a function: `os.path.`, but no value on which it is called. */
const MODULE = String.raw`(?<![\w.)\]"])(?:[\w.]+\.)?`;

/** What such expressions come to, in all these languages. Each can be part of another one. */
const EXPRESSIONS = [
  [HOME, `"${ASKED_HOME}"`],
  [String.raw`\{[^{}]*\bHOME\b[^{}]*\}\s*=\s*process\.env\b`, `HOME = "${ASKED_HOME}"`],
  [String.raw`\b(?:\w+\.){0,2}expand(?:user|vars|_path)\(\s*"(?:~|\$HOME)(/[^"]*)"\s*\)`, `"${ASKED_HOME}$1"`],
  [String.raw`\bPath\(\s*"~((?:/[^"]*)?)"\s*\)\.expanduser\(\)`, `"${ASKED_HOME}$1"`],
  [String.raw`"~/\."\s*(?:\|\||\?\?|\bor\b)\s*(?:"[^"]*"|[\w.]+)`, `"${ASKED_HOME}"`],
  [HERE, '"."'],
  [String.raw`\b(?:os\.)?(?:path\.)?pardir\b`, '".."'],
  [String.raw`${MODULE}(?:abspath|realpath|normpath|resolve|str|String|fspath|Path)\(\s*(${PLACE})\s*\)`, '$1'],
  [String.raw`(?<![\w$])\(\s*(${PLACE})\s*\)(?=\.)`, '$1'],
  [String.raw`(${PLACE})\.(?:resolve|absolute|as_posix|toString)\(\)`, '$1'],
  [String.raw`${MODULE}(?:dirname|Dir)\(\s*${UP}\s*\)`, '"$1/.."'],
  [String.raw`${UP}\.parent(?:s\[0\])?(?!\w)`, '"$1/.."'],
  [String.raw`${UP}\.parents\[1\]`, '"$1/../.."'],
  // `home / "notes"`
  [String.raw`(${PLACE.slice(0, -1)})"\s*/\s*"`, '$1/'],
].map(([expression = '', place = '']) => [new RegExp(expression, 'g'), place] as const);
/** `join(home, "notes")`, `home.joinpath("notes")` */
const JOINED = new RegExp(
  String.raw`${MODULE}(?:join|Join|resolve)\(\s*(${TEXT}(?:\s*,\s*${TEXT})+)\s*\)|(${PLACE}\.joinpath\(\s*${TEXT}(?:\s*,\s*${TEXT})*)\s*\)`,
  'g',
);
/** `"{}/notes".format(home)`, `"%s/notes" % home` */
const FILLED = /"([^"]*)"\s*(?:\.format\(|%\s*\(?)\s*"((?:~\/\.|\.{1,2})(?:\/[^"]*)?)"(?:\s*\))?/g;
const PLACEHOLDER = /\{\w*\}|%s/;
const LIKELY = /home|HOME|~|cwd|wd\(|pwd|dirname|pardir|parent|join|resolve|"\.{1,2}["/]/;
const MOST_ROUNDS = 5;

/** A statement with places as texts: `os.path.join(Path.home(), "notes")` is "~/./notes". `plus` puts texts together. */
export function readPlaces(statement: string, plus: RegExp): string {
  let read = statement.replace(plus, '');
  for (let round = 0; round < MOST_ROUNDS && LIKELY.test(read); round += 1) {
    const before = read;
    for (const [expression, place] of EXPRESSIONS) read = read.replace(expression, place);
    read = read.replace(FILLED, (all, text: string, place: string) =>
      PLACEHOLDER.test(text) ? `"${text.replace(PLACEHOLDER, () => place)}"` : all,
    );
    read = read.replace(JOINED, (list: string) => JSON.stringify(readTexts(list).join('/'))).replace(plus, '');
    if (read === before) break;
  }
  return read;
}

const IN_TEXT = new RegExp(String.raw`[$#]?\{\s*(?:${HOME})\s*\}|\$ENV\{["']?HOME["']?\}`, 'g');
/** A text that asks for the user's folder in its middle: `${os.homedir()}/notes`. */
export const readPlacesInText = (text: string): string => text.replace(IN_TEXT, ASKED_HOME);

const AT_HOME = /(?<=^|")~\/\.\/[^"\n]*/gm;
/** With something behind it that nobody knows, or as the folder of a command. */
const HOME_USED = /"~\/\."\s*[/+]|\bcwd\s*[:=]\s*"~\/\."/;
const UP_USED = /(?<=\bcwd\s*[:=]\s*")\.\.(?:\/\.\.)*(?=")/g;

/**
 * What a program uses of the user's folder, and the folders above its own in which it runs commands; `joined` are the paths
 * that it puts together of texts and other things.
 */
export function findUsedPlaces(code: string, joined: readonly string[]): string[] {
  const found = [...(code.match(UP_USED) ?? []), ...[code, ...joined].flatMap((text) => text.match(AT_HOME) ?? [])];
  return joined.includes(ASKED_HOME) || HOME_USED.test(code) ? [...found, ASKED_HOME] : found;
}
