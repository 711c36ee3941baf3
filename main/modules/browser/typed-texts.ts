import type { TypedText } from '#inject/agent-page/guard-user.ts';

const HIDDEN = '•••';
/** Shorter texts stand in many places by themselves. */
const SHORTEST_LINE = 3;
const SHORTEST_CODE = 4;
/** From this length on a number is often drawn in groups, whether it was typed that way or not. */
const LONG_CODE = 6;
const MOST_TEXTS = 300;

/** Prices, dates and times stand on many pages, and the address of a person is no secret. */
const NO_CODE = /^(\d+[.,:/][\d.,:/]*|\d{4}-\d\d-\d\d|[^\s@]+@[^\s@]+)$/;
/** A year alone is no code; as part of a longer number it can be. */
const YEAR = /^(19|20)\d\d$/;
/** What is written behind such a name, as in a file of settings. */
const NAMED = /(?:pass\w*|pwd|pin|secret|token|key|code|密码)["']?\s?[:=：]\s?["']?([^\s"']{4,})/gi;

/** Neighbouring words with digits belong together, as the groups of a card number do. */
function findCodes(line: string): string[] {
  const groups = [''];
  for (const word of line.split(/\s+/)) {
    if (/\d/.test(word) && !NO_CODE.test(word)) groups[groups.length - 1] += word;
    else groups.push('');
  }
  return [...groups.filter((group) => !YEAR.test(group)), ...Array.from(line.matchAll(NAMED), ([, secret]) => secret!)];
}

/** As the page's HTML has them. Editors colour the parts of a line. */
const LETTERS: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&nbsp;': ' ',
};
const readLetters = (html: string) => html.replace(/&(?:amp|lt|gt|quot|nbsp);/g, (entity) => LETTERS[entity]!);
const TAGS = '(?:</?span[^<>]*>)*';
const GAP = `${TAGS}(?:&nbsp;|%20|[\\s+-])?${TAGS}`;
const withoutGaps = (text: string) => readLetters(text.replace(/<\/?span[^<>]*>/g, '')).replace(/%20|[\s+-]/g, '');
const withOneBlank = (text: string) => text.trim().replace(/\s+/g, ' ');

const patternOf = (letter: string) =>
  ({ '&': '&(?:amp;)?', '<': '(?:<|&lt;)', '>': '(?:>|&gt;)', '"': '(?:"|&quot;)' })[letter] ??
  letter.replace(/[$()*+./?[\\\]^{|}]/, '\\$&');
function codePattern(code: string): string {
  const letters = Array.from(code, patternOf);
  return letters.length < LONG_CODE ? `(?<![\\p{L}\\p{N}])${letters.join('')}(?![\\p{L}\\p{N}])` : letters.join(GAP);
}

function hideCodes(text: string, codes: readonly string[]): string {
  const letters = withoutGaps(text);
  const found = codes.filter((code) => letters.includes(code)).map(codePattern);
  return found.length ? text.replace(new RegExp(found.join('|'), 'gu'), HIDDEN) : text;
}

/** What a form has sent stands in the address with other signs. */
const PARAMETER = /(?<=[?&;#][^\s=&"<>]+=)[^\s&#"<>]+/g;
const readParameter = (value: string) => new URLSearchParams(`value=${value}`).get('value')!;

function findHidden(typed: readonly TypedText[]) {
  const written = typed.flatMap(({ text }) => text.split(/[\n\t]/)).map(withOneBlank);
  const passwords = typed.filter(({ isPassword }) => isPassword).map(({ text }) => text);
  // A part that was typed earlier must not leave the rest of the whole, and no pattern can be as long as a key.
  const codes = [...written.flatMap(findCodes), ...passwords]
    .flatMap((code) => withoutGaps(code).match(/.{1,100}/gs) ?? [])
    .filter(({ length }) => length >= SHORTEST_CODE)
    .sort((a, b) => b.length - a.length);
  const lines = new Set(written.filter(({ length }) => length >= SHORTEST_LINE).map((line) => hideCodes(line, codes)));
  const isHidden = (text: string) => lines.has(withOneBlank(text)) || hideCodes(text, codes) !== text;
  return (text: string) =>
    hideCodes(text, codes)
      .replace(PARAMETER, (value) => (isHidden(readParameter(value)) ? HIDDEN : value))
      .replace(/<[^\s>]*|[^<>"\n]+/g, (part) => (lines.has(withOneBlank(readLetters(part))) ? HIDDEN : part));
}

/**
 * What the user has typed while they had the browser, on all its pages. A site may show it again: in a cell, in the next
 * form, in an address. Codes and passwords are taken out of all that the agent reads, other texts only where nothing else
 * stands beside them: a page about the same thing stays readable.
 */
export class TypedTexts {
  readonly #texts = new Map<string, TypedText>();
  #hide: ((text: string) => string) | undefined;

  note(typed: TypedText) {
    this.#texts.delete(typed.id);
    this.#texts.set(typed.id, typed);
    if (this.#texts.size > MOST_TEXTS) this.#texts.delete(this.#texts.keys().next().value!);
    this.#hide = undefined;
  }

  get isEmpty(): boolean {
    return this.#texts.size === 0;
  }

  /** A copy without them of what the agent gets to read. */
  hideIn<Answer>(answer: Answer): Answer {
    if (this.isEmpty) return answer;
    const hide = (this.#hide ??= findHidden([...this.#texts.values()]));
    const copy = JSON.stringify(answer, (_name, value: unknown) => (typeof value === 'string' ? hide(value) : value));
    return JSON.parse(copy) as Answer;
  }
}
