import { rolesOfMarks } from './cjk-emphasis.ts';
import { closeFormula, formulaAtStart } from './reads-as-formula.ts';

/** An address that leads nowhere yet: the text of the link is there, its target is still on the way. */
const INCOMPLETE_LINK = '](streamdown:incomplete-link)';

const ADDRESS = /^(?:https?:\/\/|www\.)[^\s<]*[^\s<?!.,:*_~]/;
const HALF_TAG = /^<(?:\/?[a-z][^<>]*|\/|[!?][^>]*|!--(?:(?!-->)[^])*)?$/i;
/** Without its closing tag it is none, and its line goes on as text. */
const END_OF_PATH = /<\/filepath>|\n/;
const HALF_ENTITY = /^&(?:#x?[\da-f]*|[a-z][\da-z]{0,7})?$/i;
/** A formula that goes on, not an amount of money or the name of a variable. */
const HALF_FORMULA = /^\$(?:[^\s\d$][^\s$]*|[^\s\d$][^$]*[\\^{][^$]*|[a-z]\s*[-+*/=<>][^$]*)?$/i;
/** An address that has begun, with its title. */
const HALF_TARGET = /^(?:\(\s*(?:<[^>\n]*>?|(?:[^\s()<]|\([^\s()]*\)?)*)(?:\s+(?:"[^"]*"?|'[^']*'?|\([^)]*\)?)?)?)?$/;

const HALF_DEFINITION = /^:\s*(?:\S+(?:\s+["'(][^\n]*)?)?$/;

interface OpenMarks {
  readonly sign: string;
  readonly length: number;
  /** Where the text behind them begins. */
  readonly end: number;
}

/** A half-written run of words with an end for all marks that are open; those without text yet are left out. */
export function completeInline(text: string): string {
  let open: readonly OpenMarks[] = [];
  const close = (shown: string) => {
    let end = shown;
    let marks = '';
    for (const { sign, length, end: start } of open.toReversed()) {
      if (marks || end.slice(start).trim()) marks += sign.repeat(length);
      else end = end.slice(0, start - length);
    }
    return marks ? end.trimEnd() + marks : end;
  };
  for (let at = 0; at < text.length;) {
    const rest = text.slice(at);
    const [sign = ''] = rest;
    const [address] = ADDRESS.exec(rest) ?? [];
    if (address) {
      at += address.length;
    } else if (sign === '\\') {
      if (rest.length === 1) return close(text.slice(0, at));
      const formula = formulaAtStart(rest);
      if (formula && !formula.length) return close(formula.isDisplay ? closeFormula(text) : text.slice(0, at));
      at += formula?.length ?? 2;
    } else if (sign === '`') {
      const [ticks = ''] = /^`+/.exec(rest) ?? [];
      const end = rest.slice(ticks.length).search(new RegExp(`(?<!\`)${ticks}(?!\`)`));
      if (end < 0) return close(completeCode(text, at, ticks));
      at += end + 2 * ticks.length;
    } else if (sign === '$') {
      const marks = rest.startsWith('$$') ? '$$' : '$';
      const end = rest.indexOf(marks, marks.length);
      if (end < 0 && marks === '$$') return close(rest === '$$' ? text.slice(0, at) : `${text.replace(/\$$/, '')}$$`);
      if (end < 0 && HALF_FORMULA.test(rest)) return close(text.slice(0, at));
      at += end < 0 ? 1 : end + marks.length;
    } else if (rest.startsWith('<filepath>')) {
      const end = rest.search(END_OF_PATH);
      if (end < 0) return close(text.slice(0, at));
      at += end;
    } else if ((sign === '<' && HALF_TAG.test(rest)) || (sign === '&' && HALF_ENTITY.test(rest))) {
      return close(text.slice(0, at));
    } else if (sign === '[') {
      const link = completeLink(text, at);
      if (link !== undefined) return close(link);
      at += 1;
    } else if (sign === '*' || sign === '_' || rest === '~' || rest.startsWith('~~')) {
      const [marks = ''] = /^(?:\*+|_+|~+)/.exec(rest) ?? [];
      // At the very end they close what is open, also when only the first of them has arrived, or wait for their text.
      if (marks.length === rest.length) return close(text.slice(0, at));
      open = afterMarks(open, marks, text[at - 1] ?? '', at + marks.length, text);
      at += marks.length;
    } else {
      at += 1;
    }
  }
  return close(text);
}

/** What is open behind further marks, which may end some emphasis, begin another, or both. */
function afterMarks(
  open: readonly OpenMarks[],
  marks: string,
  before: string,
  end: number,
  text: string,
): readonly OpenMarks[] {
  const sign = marks.charAt(0);
  const { opens, closes } = rolesOfMarks(sign, before, text[end] ?? '');
  let left = marks.length;
  const still = [...open];
  while (closes && left > 0) {
    const index = still.findLastIndex((known) => known.sign === sign);
    const opened = still[index];
    if (!opened) break;
    const used = Math.min(left, opened.length, 2);
    still.splice(index, Infinity, ...(opened.length > used ? [{ ...opened, length: opened.length - used }] : []));
    left -= used;
  }
  return opens && left > 0 ? [...still, { sign, length: left, end }] : still;
}

function completeCode(text: string, at: number, ticks: string): string {
  const code = text.slice(at + ticks.length).replace(/`+$/, '');
  return code.trim() ? text.slice(0, at + ticks.length) + code + ticks : text.slice(0, at);
}

/** The text up to its end when a link or picture at this place is not complete yet. */
function completeLink(text: string, at: number): string | undefined {
  const end = endOfLabel(text, at);
  const label = text.slice(at + 1, end < 0 ? undefined : end);
  const rest = end < 0 ? '' : text.slice(end + 1);
  // A definition, which shows nothing.
  if (HALF_DEFINITION.test(rest) && /(?:^|\n) {0,3}$/.test(text.slice(0, at))) return text.slice(0, at);
  if (end >= 0 && (label.startsWith('^') || !HALF_TARGET.test(rest))) return undefined;
  if (text[at - 1] === '!') return text.slice(0, at - 1);
  if (/^\s*!?$/.test(label) || label.startsWith('^')) return text.slice(0, at);
  // A link holds no other one.
  if (end < 0 && label.includes('[')) return text.slice(0, at) + completeInline(label);
  return `${text.slice(0, at)}[${end < 0 ? completeInline(label) : label}${INCOMPLETE_LINK}`;
}

/** The place of the bracket that ends a label; -1 when it is still to come. */
function endOfLabel(text: string, start: number): number {
  let depth = 0;
  for (let at = start; at < text.length; at += 1) {
    if (text[at] === '\\') at += 1;
    else if (text[at] === '[') depth += 1;
    else if (text[at] === ']' && (depth -= 1) === 0) return at;
  }
  return -1;
}
