/** What only a formula holds: a command, or something raised or lowered. */
const TEX = /\\[a-z]{2}|\^|_(?:\{|\w(?![\p{L}\d_]))/iu;
/** A word, a tag, a sign that TeX takes for something else, or an escape of markdown. */
const WORDS =
  /<\/?[a-z][^<>=]*>|\p{Ll}{3}|\p{Lu}{5}|[\p{Script=Han}\p{Script=Kana}\p{Script=Hangul}#%&$@"]|\\(?:[dwsb](?![a-z]|$)|[.\-_*#])/u;
const SHORT_WORDS = /\b(?:a[mnst]|b[ey]|do|eg|go|he|hi|i[efnst]|m[ey]|no|o[fhknr]|so|to|u[ps]|vs|we)\b/i;

const isPlain = (text: string) => !TEX.test(text) && (WORDS.test(text) || SHORT_WORDS.test(text));

/**
 * Whether what stands between "\(" and "\)", or "\[" and "\]", is a formula. Markdown writes plain brackets so, too, as in
 * "\(optional\)", "\[1\]" and "\[first\_name\]".
 */
export function readsAsFormula(text: string, isDisplay: boolean): boolean {
  if (isPlain(text)) return false;
  return TEX.test(text) || (isDisplay ? /[=≤≥≈≠]|\s[<>+]\s/ : /[\p{L}\d]/u).test(text);
}

/** The beginning of a formula that has lines of its own, up to the end of the text. */
const OPEN_LINES = /(?:^|\n)[ \t>]*\\\[((?:(?!\\\])[^\n])*)(?:\n(?:(?!\\\])[^])*)?$/;

/** Whether a text ends within a formula that has lines of its own. */
export function endsInFormula(text: string): boolean {
  const [, firstLine] = (text.includes('\\[') && OPEN_LINES.exec(text)) || [];
  return firstLine !== undefined && (!firstLine.trim() || readsAsFormula(firstLine, true));
}

/** Ends what stands open behind "\["; half a command is left out, and so is a formula without a letter. */
export const closeFormula = (text: string): string =>
  `${text.trimEnd().replace(/(?<!\\)((?:\\\\)*)\\$/, '$1')}\\]`.replace(/\\\[\s*\\\]$/, '');

const IN_LINE = /^\\(?:\(((?:\\[^()]|[^\\`])*)(\\\)|\\?$)|\[((?:\\[^[\]]|[^\\`])*)(\\\]|\\?$))/;

interface HalfWritten {
  /** How long the formula is with its signs; nothing while its end is still to come. */
  readonly length?: number;
  /** What has come of it can be set already. */
  readonly isDisplay: boolean;
}

/** The formula with which a text begins that is still being written; it may turn out to be none. */
export function formulaAtStart(text: string): HalfWritten | undefined {
  const [whole = '', round, roundEnd, square = '', squareEnd] = IN_LINE.exec(text) ?? [];
  const inner = round ?? square;
  const isDisplay = round === undefined && readsAsFormula(inner, true);
  if ((roundEnd ?? squareEnd ?? '').length === 2)
    return isDisplay || readsAsFormula(inner, round === undefined) ? { length: whole.length, isDisplay } : undefined;
  return whole && !isPlain(inner) ? { isDisplay } : undefined;
}
