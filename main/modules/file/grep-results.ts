import type { FileGrepParams, FileGrepResult, GrepMatch } from '#contract/bridge/file.ts';
import {
  MAX_COUNTS,
  MAX_TOKENS,
  type MatchTotals,
  measureMatch,
  truncateGrepResult,
  truncateTextByTokens,
} from '#main/utils/token.ts';
import { cutLine, MAX_LINE_LENGTH } from './cut-line.ts';

export const GREP_BUDGET = Math.floor(MAX_TOKENS * 0.7);
/** In characters. Matches beyond this length are only counted. */
const MAX_KEPT_LENGTH = GREP_BUDGET * 4 * 2;
/** In tokens, for a match of many lines. */
const MATCH_BUDGET = GREP_BUDGET / 5;

type Fields = Omit<FileGrepResult, 'success' | 'duration' | 'error'>;
/** Takes the search program's output piece by piece. */
export interface GrepResults {
  readonly kind: 'messages' | 'list';
  readonly separator: string;
  readonly add: (piece: string) => void;
  readonly get: () => Fields;
}

/** Text that is not UTF-8 arrives as Base64. */
type RipgrepText = { readonly text: string } | { readonly bytes: string };
interface RipgrepMessage {
  readonly type: 'begin' | 'match' | 'context' | 'end' | 'summary';
  readonly data: {
    readonly path?: RipgrepText | null;
    readonly lines?: RipgrepText;
    readonly line_number?: number | null;
    readonly submatches?: readonly { readonly start: number }[];
  };
}

const toBytes = (text: RipgrepText) => ('text' in text ? Buffer.from(text.text) : Buffer.from(text.bytes, 'base64'));
const decode = (text: RipgrepText | null | undefined) => {
  if (!text) return '';
  return 'text' in text ? text.text : toBytes(text).toString();
};
const withoutBreak = (line: string) => (line.endsWith('\n') ? line.slice(0, -1) : line);

/** The matching lines, each cut to what stands around the match. `column` counts bytes. */
function readContent(lines: RipgrepText, column: number): string {
  const [first = '', ...others] = withoutBreak(decode(lines)).split('\n');
  const place = first.length > MAX_LINE_LENGTH ? toBytes(lines).toString('utf8', 0, column).length : 0;
  const cut = [cutLine(first, place), ...others.map((line) => cutLine(line))];
  return truncateTextByTokens(cut.join('\n'), MATCH_BUDGET);
}

function parseMessage(line: string): RipgrepMessage | undefined {
  try {
    return JSON.parse(line) as RipgrepMessage;
  } catch (error) {
    // A message that was too long to be kept whole still begins with what it is and the path.
    const [beginning] = /^\{"type":"match","data":\{"path":\{[^}]*\}/.exec(line) ?? [];
    if (beginning)
      return JSON.parse(`${beginning},"lines":{"text":"[a line of many million characters]"}}}`) as RipgrepMessage;
    console.warn('[Ripgrep] Failed to parse line:', error);
    return undefined;
  }
}

function collectMatches({ A = 0, C = 0 }: FileGrepParams): GrepResults {
  const linesAfter = Number(A) || Number(C);
  const matches: GrepMatch[] = [];
  const totals = { count: 0, length: 0 };
  let keptLength = 0;
  let before: string[] = [];
  let last: GrepMatch | undefined;
  /** The very first match without its context, which alone could be more than an answer holds. */
  let first: GrepMatch | undefined;

  function addContext(line: string) {
    // The program reports a line between two matches once: it belongs to the first as long as that one lacks lines.
    if (!last || (last.context_after?.length ?? 0) >= linesAfter) {
      before.push(line);
      return;
    }
    totals.length += line.length + 1;
    if (keptLength + line.length > MAX_KEPT_LENGTH) return;
    keptLength += line.length + 1;
    (last.context_after ??= []).push(line);
  }

  function addMatch({ data: { path, lines, line_number, submatches } }: RipgrepMessage) {
    const column = submatches?.[0]?.start ?? 0;
    const content = lines ? readContent(lines, column) : '';
    const match = { file: decode(path), line: line_number ?? 0, column, content };
    first ??= match;
    last = { ...match, ...(before.length && { context_before: before }) };
    before = [];
    const size = measureMatch(last);
    totals.count++;
    totals.length += size;
    if (keptLength + size > MAX_KEPT_LENGTH) return;
    keptLength += size;
    matches.push(last);
  }

  return {
    kind: 'messages',
    separator: '\n',
    add(piece) {
      const message = parseMessage(piece);
      if (message?.type === 'match') addMatch(message);
      else if (message?.type === 'context') addContext(cutLine(withoutBreak(decode(message.data.lines))));
      else if (message?.type === 'begin') {
        before = [];
        last = undefined;
      }
    },
    get() {
      const answer = limit({ matches, total_matches: totals.count }, totals);
      return first && !answer.matches?.length ? { ...answer, matches: [first] } : answer;
    },
  };
}

/** Matches that span lines are counted here, because the program would count their lines. */
function collectCounts(asFields: (counts: Map<string, number>) => Fields): GrepResults {
  const counts = new Map<string, number>();
  return {
    kind: 'messages',
    separator: '\n',
    add(piece) {
      const message = parseMessage(piece);
      if (message?.type !== 'match') return;
      const file = decode(message.data.path);
      counts.set(file, (counts.get(file) ?? 0) + 1);
    },
    get: () => asFields(counts),
  };
}

const asFiles = (files: string[]) => limit({ files, total_matches: files.length });
const asCounts = (counts: { file: string; count: number }[], total_matches = counts.length) =>
  limit({ counts, total_matches });

function collectFiles(): GrepResults {
  const files: string[] = [];
  return { kind: 'list', separator: '\0', add: (piece) => files.push(piece), get: () => asFiles(files) };
}

function collectFileCounts(): GrepResults {
  const counts: { file: string; count: number }[] = [];
  // Names may hold line breaks: only the first one behind a number ends it.
  let file: string | undefined;
  let total = 0;
  return {
    kind: 'list',
    separator: '\0',
    add(piece) {
      const end = piece.indexOf('\n');
      // One more than the answer holds shows that it is cut.
      if (file !== undefined && total++ <= MAX_COUNTS) counts.push({ file, count: Number(piece.slice(0, end)) });
      file = file === undefined ? piece : piece.slice(end + 1);
    },
    get: () => asCounts(counts, total),
  };
}

function limit(fields: Fields, totals?: MatchTotals): Fields {
  const {
    success: _,
    duration: __,
    ...limited
  } = truncateGrepResult({ success: true, duration: 0, ...fields }, GREP_BUDGET, totals);
  return limited;
}

/** What to do with the output of a search, which looks different for each kind of answer. */
export function collectResults(params: FileGrepParams): GrepResults {
  const { output_mode = 'files_with_matches', multiline } = params;
  if (output_mode === 'content') return collectMatches(params);
  if (output_mode === 'count') {
    if (!multiline) return collectFileCounts();
    return collectCounts((counts) => asCounts(Array.from(counts, ([file, count]) => ({ file, count }))));
  }
  return multiline ? collectCounts((counts) => asFiles([...counts.keys()])) : collectFiles();
}
