import type { FileGrepResult, GrepMatch } from '#contract/bridge/file.ts';

/** The budget of one returned text, in estimated tokens: all that a local tool answers becomes part of the agent's context. */
export const MAX_TOKENS = 32_000;
export const MAX_COUNTS = 1000;
const CHARACTERS_PER_TOKEN = 4;

/** A rough estimate for English text; not rounded. */
export const simpleTokenCount = (text: string) => text.length / CHARACTERS_PER_TOKEN;

/** What is kept at each end of a text that is over the budget. */
export const endLength = (maxTokens: number, charactersPerToken = CHARACTERS_PER_TOKEN) =>
  Math.floor((maxTokens / 2) * charactersPerToken * 0.95);

// A character outside the basic plane takes two places; half of one is damaged text.
export const startOf = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');
const endOf = (text: string, length: number) => text.slice(-length).replace(/^[\uDC00-\uDFFF]/, '');

function toLineEnd(start: string): string {
  const lastBreak = start.lastIndexOf('\n');
  return lastBreak > 0 ? start.slice(0, lastBreak) : start;
}

function fromLineStart(end: string): string {
  const firstBreak = end.indexOf('\n');
  // The rest of a single last line that ends in a break would be nothing.
  return firstBreak > 0 && firstBreak < end.length - 1 ? end.slice(firstBreak + 1) : end;
}

const truncationNote = (total: number, maxTokens: number) =>
  `\n\n... [truncated: ${total} tokens -> ~${maxTokens} tokens limit] ...\n`;

/** Joins the two ends of a text whose middle is left out. `start` and `end` may be longer than what is kept of them. */
export function joinEnds(start: string, end: string, total: number, maxTokens: number, length = endLength(maxTokens)) {
  const note = truncationNote(total, maxTokens);
  return `${toLineEnd(startOf(start, length))}${note}\n${fromLineStart(endOf(end, length))}`;
}

/** The text, or its head and tail at line breaks with a note between them when it is over the budget. */
export function truncateTextByTokens(
  text: string,
  maxTokens: number,
  tokenCounter = simpleTokenCount,
  keepHeadTail = true,
): string {
  const total = tokenCounter(text);
  if (total <= maxTokens) return text;
  const charactersPerToken = text.length / total;
  if (keepHeadTail) return joinEnds(text, text, total, maxTokens, endLength(maxTokens, charactersPerToken));
  const length = Math.floor(maxTokens * charactersPerToken * 0.95);
  return toLineEnd(startOf(text, length)) + truncationNote(total, maxTokens);
}

/** As many texts from the start of a list as it takes to fill this length. */
function fill(texts: readonly string[], length: number): string[] {
  let filled = 0;
  const end = texts.findIndex((text) => (filled += text.length + 1) > length);
  return texts.slice(0, end + 1);
}

/** The first and the last paths of a list that is over the budget. */
export function truncateFileList(files: readonly string[], maxTokens: number) {
  const originalCount = files.length;
  const length = files.reduce((sum, file) => sum + file.length + 1, -1);
  const total = length / CHARACTERS_PER_TOKEN;
  if (total <= maxTokens) return { files: [...files], truncated: false, originalCount };
  // A list can be a hundred times as long as what is kept of it: only its ends are joined.
  const start = fill(files, endLength(maxTokens)).join('\n');
  const end = fill(files.toReversed(), endLength(maxTokens)).toReversed().join('\n');
  const kept = joinEnds(start, end, total, maxTokens)
    .split('\n')
    .filter((line) => line.trim() && !line.trim().startsWith('...') && !line.includes('[truncated:'));
  return { files: kept, truncated: true, originalCount };
}

/** The length of a match in the agent's eyes. */
export function measureMatch({ file, line, column, content, context_before, context_after }: GrepMatch): number {
  const lengthOf = (lines: readonly string[] = []) => lines.reduce((sum, text) => sum + text.length + 1, 0);
  return `${file}:${line}:${column} `.length + content.length + lengthOf(context_before) + lengthOf(context_after);
}

/** All matches of a search, of which the result may hold only the first ones. */
export interface MatchTotals {
  readonly count: number;
  /** The sum of `measureMatch`. */
  readonly length: number;
}

const totalsOf = (matches: readonly GrepMatch[]): MatchTotals => ({
  count: matches.length,
  length: matches.reduce((sum, match) => sum + measureMatch(match), 0),
});

/** The search result, with its one list shortened when it is over the budget. */
export function truncateGrepResult(
  result: FileGrepResult,
  maxTokens: number,
  totals = totalsOf(result.matches ?? []),
): FileGrepResult {
  const { matches, files, counts, total_matches } = result;
  if (matches?.length) {
    const estimate = (totals.length + 2 * (totals.count - 1)) / CHARACTERS_PER_TOKEN;
    if (estimate <= maxTokens) return result;
    const kept = matches.slice(0, Math.floor(maxTokens / (estimate / totals.count)));
    console.log(`[Token] Grep matches truncated: ${totals.count} -> ${kept.length} matches`);
    return { ...result, matches: kept };
  }
  if (files?.length) {
    const list = truncateFileList(files, maxTokens);
    if (!list.truncated) return result;
    console.log(`[Token] Grep files truncated: ${files.length} -> ${list.files.length} files`);
    return { ...result, files: list.files };
  }
  if (counts && counts.length > MAX_COUNTS) {
    console.log(`[Token] Grep counts truncated: ${total_matches ?? counts.length} -> ${MAX_COUNTS} entries`);
    return { ...result, counts: counts.slice(0, MAX_COUNTS) };
  }
  return result;
}
