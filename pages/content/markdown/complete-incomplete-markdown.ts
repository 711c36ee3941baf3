import { completeInline } from './complete-inline.ts';
import { closeFormula, endsInFormula } from './reads-as-formula.ts';

/** Longer ones are not written by hand; looking for open marks in them at every chunk would take too long. */
const LONGEST_PARAGRAPH = 5000;

/** A last line of marks only: a bullet, a number, a check box, or the beginning of a rule, a heading or a table row. */
const BARE_MARKS =
  /(?:^|\n)[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*(?:\d{1,9}[.)]?|(?!`{3}|~{3})[-*+_=~`#>|]*|\[[ x]?\]?)[ \t]*$/i;

/** The head of a table, which may stand right below a paragraph, with as much as there is of the line that makes it one. */
const FIRST_ROW = /^((?:\n|[^|\n][^\n]*\n)*)(\|[^\n]*)(?:\n([-|: \t]*))?$/;

/** In such an element marks are only marks again behind a blank line. */
const HTML_BLOCK =
  /^ {0,3}<\/?(?:address|article|aside|blockquote|center|d[dlt]|details|div|fig\w+|footer|form|h[1-6r]|header|li|main|nav|ol|p|pre|section|summary|t(?:able|body|d|foot|h|head|r)|ul)\b|^<[^<>]+>[ \t]*\n/i;

/** Closes what a half-written text leaves open, so that markup never shows as text while it arrives. */
export function completeIncompleteMarkdown(text: string): string {
  const fence = openFence(text);
  // The half of an end that has arrived is no code.
  if (fence) return text.replace(new RegExp(`\\n[ \\t>]*${fence.charAt(0)}{1,${fence.length - 1}}$`), '\n');
  if (endsInFormula(text)) return closeFormula(text);
  const shown = text.trimEnd().replace(BARE_MARKS, '');
  const paragraph = shown.lastIndexOf('\n\n') + 1;
  const start = lastInlineStart(shown, paragraph);
  const isPlain = /^\n?(?: {4}|\t)/.test(shown.slice(paragraph)) || shown.length - start > LONGEST_PARAGRAPH;
  if (isPlain || HTML_BLOCK.test(shown.slice(paragraph).trimStart())) return shown.replace(/<[^<>]*$/, '');
  return completeTable(shown.slice(0, start) + completeInline(shown.slice(start)), paragraph);
}

/** The marks that begin the code in which a text ends. */
function openFence(text: string): string {
  let fence = '';
  for (const line of text.split('\n')) {
    const mark = /^[\s>]*(?:(?:[-*+]|\d+[.)])\s+)?(`{3,}(?=[^`]*$)|~{3,})/.exec(line)?.[1] ?? '';
    if (!fence) fence = mark;
    else if (mark.startsWith(fence) && line.trimEnd().endsWith(mark)) fence = '';
  }
  return fence;
}

/** A table is one from its first row on, not only when the line below the row is complete. */
function completeTable(text: string, paragraph: number): string {
  const [, before = '', row = '', rule = ''] = FIRST_ROW.exec(text.slice(paragraph)) ?? [];
  if (!row) return text;
  const start = text.slice(0, paragraph) + before;
  if (!/[^|\s]/.test(row)) return start;
  const columns = row.replaceAll('\\|', '').split('|').length - (row.trimEnd().endsWith('|') ? 2 : 1);
  if (rule.trimEnd().endsWith('|') && rule.split('|').length - 2 >= columns) return text;
  return `${start}${row}\n${'| --- '.repeat(columns)}|`;
}

/** Where the last run of inline text begins: behind a blank line, a bullet, a heading mark or a cell border. */
function lastInlineStart(text: string, paragraph: number): number {
  const line = text.lastIndexOf('\n') + 1;
  if (text[line] === '|') return text.lastIndexOf('|') + 1;
  const marks = [...text.slice(paragraph).matchAll(/^[ \t>]*(?:(?:[-*+]|\d+[.)]|#{1,6})[ \t]+)+/gm)].at(-1);
  return marks ? paragraph + marks.index + marks[0].length : paragraph;
}
