/** An address that leads nowhere yet: the text of the link is there, its target is still on the way. */
const INCOMPLETE_LINK = '](streamdown:incomplete-link)';

/** Longer ones are not written by hand; looking for open marks in them at every chunk would take too long. */
const LONGEST_PARAGRAPH = 5000;

/** Closes what a half-written text leaves open, so that markup never shows as text while it arrives. */
export function completeIncompleteMarkdown(text: string): string {
  if (!text || endsInsideFence(text)) return text;
  const whole = completeTable(withoutHeadingRule(text));
  const start = lastInlineStart(whole);
  if (whole.length - start > LONGEST_PARAGRAPH) return whole;
  return whole.slice(0, start) + completeInline(whole.slice(start));
}

function endsInsideFence(text: string): boolean {
  let fence = '';
  for (const line of text.split('\n')) {
    const mark = /^[\s>]*(?:(?:[-*+]|\d+[.)])\s+)?(`{3,}(?=[^`]*$)|~{3,})/.exec(line)?.[1] ?? '';
    if (!fence) fence = mark;
    else if (mark.startsWith(fence) && line.trimEnd().endsWith(mark)) fence = '';
  }
  return fence !== '';
}

/** The first character of a list under a paragraph would turn the paragraph into a heading for a moment. */
function withoutHeadingRule(text: string): string {
  return text.replace(/([^\n]\n)[ \t]*(?:-{1,2}|=+)[ \t]*$/, '$1');
}

/** A table is one from its first row on, not only when the line below the row is complete. */
function completeTable(text: string): string {
  const start = text.lastIndexOf('\n\n') + 1;
  const [, before = '', header = '', rule] = /^(\n?)(\|[^\n]*)(?:\n([-|: \t]*))?$/.exec(text.slice(start)) ?? [];
  if (!header) return text;
  const row = header.trimEnd();
  const columns = row.replaceAll('\\|', '').split('|').length - (row.length > 1 && row.endsWith('|') ? 2 : 1);
  if (rule !== undefined && rule.trimEnd().endsWith('|') && rule.split('|').length - 2 >= columns) return text;
  return `${text.slice(0, start)}${before}${row}\n${'| --- '.repeat(Math.max(1, columns))}|`;
}

/** Where the last run of inline text begins: behind a blank line, a bullet, a heading mark or a cell border. */
function lastInlineStart(text: string): number {
  let start = text.lastIndexOf('\n\n') + 1;
  for (const [marker] of [...text.slice(start).matchAll(/^[ \t>]*(?:(?:[-*+]|\d+[.)]|#{1,6})[ \t]+)+/gm)].slice(-1))
    start = text.lastIndexOf(marker) + marker.length;
  const line = text.lastIndexOf('\n') + 1;
  return text[line] === '|' ? text.lastIndexOf('|') + 1 : start;
}

const WORD = /[\p{L}\p{N}]/u;

function completeInline(text: string): string {
  const open: string[] = [];
  const closed = (end: string) => end + open.toReversed().join('');
  for (let at = 0; at < text.length;) {
    const rest = text.slice(at);
    const sign = text[at] ?? '';
    if (sign === '\\') {
      at += 2;
    } else if (sign === '`') {
      const [ticks = ''] = /^`+/.exec(rest) ?? [];
      const end = rest.slice(ticks.length).search(new RegExp(`(?<!\`)${ticks}(?!\`)`));
      if (end < 0) return closed(completeCode(text, at, ticks));
      at += end + 2 * ticks.length;
    } else if (sign === '$') {
      const sequence = rest.startsWith('$$') ? '$$' : '$';
      const end = rest.indexOf(sequence, sequence.length);
      if (end < 0 && sequence === '$$') return closed(rest === '$$' ? text.slice(0, at) : `${text}$$`);
      // A formula that goes on, or an amount of money.
      if (end < 0 && /^\$[^\s\d]/.test(rest)) return closed(text);
      at += end < 0 ? 1 : end + sequence.length;
    } else if (sign === '<' && /^<(?:\/?[a-z][^<>]*|\/|!-*)?$/i.test(rest)) {
      return closed(text.slice(0, at));
    } else if (sign === '[') {
      const link = completeLink(text, at);
      if (link !== undefined) return closed(link);
      at += 1;
    } else if (sign === '*' || sign === '_' || rest.startsWith('~~')) {
      const [run = ''] = /^(?:\*+|_+|~+)/.exec(rest) ?? [];
      const isLast = at + run.length === text.length;
      if (isLast) return closeLastRun(text.slice(0, at), run, open);
      countRun(run, text[at - 1] ?? ' ', text[at + run.length] ?? ' ', open);
      at += run.length;
    } else {
      at += 1;
    }
  }
  return closed(text);
}

/** Opens or closes emphasis as the characters around its marks allow. */
function countRun(run: string, before: string, after: string, open: string[]): void {
  const isInWord = run.startsWith('_') && WORD.test(before) && WORD.test(after);
  if (isInWord) return;
  const sign = run.charAt(0);
  const marks = run.length > 3 ? [] : [...(run.length > 1 ? [sign + sign] : []), ...(run.length % 2 ? [sign] : [])];
  for (const mark of marks) {
    const opened = open.lastIndexOf(mark);
    if (opened >= 0 && /\S/.test(before)) open.splice(opened, 1);
    else if (/\S/.test(after) && mark !== '~') open.push(mark);
  }
}

/** Marks at the very end close what is open, also when only the first of them has arrived; others wait for their text. */
function closeLastRun(text: string, run: string, open: string[]): string {
  const sign = run.charAt(0);
  const isClosing = /\S$/.test(text) && open.some((mark) => mark.startsWith(sign));
  return (isClosing || !text.trim() ? text : text.trimEnd()) + open.toReversed().join('');
}

function completeCode(text: string, at: number, ticks: string): string {
  const code = text.slice(at + ticks.length);
  if (!code.trim()) return text.slice(0, at);
  const arrived = /`*$/.exec(code)?.[0].length ?? 0;
  return text + '`'.repeat(Math.max(0, ticks.length - arrived));
}

/** The text up to its end when a link or picture at this place is not complete yet. */
function completeLink(text: string, at: number): string | undefined {
  const isPicture = text[at - 1] === '!';
  const [, label = '', end] = /^\[((?:\\.|[^\]\\])*)(\]\([^)\s]*(?:\s+"[^"\n]*)?|\])?$/.exec(text.slice(at)) ?? [
    undefined,
    undefined,
  ];
  if (label === undefined || (end === undefined && text.slice(at).includes(']'))) return undefined;
  if (isPicture) return text.slice(0, at - 1);
  if (end === ']') return undefined;
  // A check box or the mark of a footnote is no link.
  if (!label.trim() || label === 'x' || label.startsWith('^')) return text.slice(0, at);
  return text.slice(0, at) + `[${completeInline(label)}${INCOMPLETE_LINK}`;
}
