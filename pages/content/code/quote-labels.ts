/** The shapes of a node, by what opens and what closes them; longer ones first. */
const SHAPES: readonly [open: string, close: readonly string[]][] = [
  ['(((', [')))']],
  ['((', ['))']],
  ['([', ['])']],
  ['[[', [']]']],
  ['[(', [')]']],
  ['[/', ['/]', '\\]']],
  ['[\\', ['\\]', '/]']],
  ['{{', ['}}']],
  ['(', [')']],
  ['[', [']']],
  ['{', ['}']],
];
/** Signs that a label may only hold in quotes. */
const SIGNS = /[()[\]{}<>"`|;@\\/]/;
const NODE = /"[^"\n]*"|(?<=[\p{L}\p{N}_])[[({]/gu;

const IN_PAIRS = /^[^[\]]*(?:\[[^[\]]*\][^[\]]*)*$/;

const quote = (label: string) => `"${label.trim().replaceAll('"', '#quot;').replaceAll('`', '#96;')}"`;

/** Puts the labels of a flow chart into quotes that can't be read without: A[Client (React)], -->|f(x)|, subgraph Shop (web). */
export function quoteLabels(text: string): string {
  return quoteNodes(text)
    .replace(/([->=.xo~]\s*)\|("[^"\n]*"|[^|\n]*)\|/g, (whole, arrow: string, label: string) =>
      SIGNS.test(label) && !/^\s*"[^"]*"\s*$/.test(label) ? `${arrow}|${quote(label)}|` : whole,
    )
    .replace(/^([ \t]*subgraph[ \t]+)([^"\n[\]]*[()][^"\n[\]]*)$/gm, (_whole, start: string, title: string) => {
      return start + quote(title);
    });
}

function quoteNodes(text: string): string {
  let quoted = '';
  let end = 0;
  for (const { 0: sign, index } of text.matchAll(NODE)) {
    if (index < end || sign.startsWith('"')) continue;
    const found = findLabel(text, index);
    if (!found) continue;
    const [start, close] = found;
    const label = text.slice(start, close);
    const isWhole = /^\s*"[^"]*"\s*$/.test(label) || !SIGNS.test(label);
    quoted += text.slice(end, start) + (isWhole ? label : quote(label.replace(/^\s*"([^]*)"\s*$/, '$1')));
    end = close;
  }
  return quoted + text.slice(end);
}

/** A path, as in A[/api/users], begins like a slanted shape and doesn't end like one. */
function findLabel(text: string, index: number): [start: number, end: number] | undefined {
  for (const [open, closes] of SHAPES) {
    if (!text.startsWith(open, index)) continue;
    const start = index + open.length;
    const end = endOfLabel(text, start, closes);
    const isPath = /^\[[/\\]/.test(open) && (end < 0 || !IN_PAIRS.test(text.slice(start, end)));
    if (!isPath) return end < 0 ? undefined : [start, end];
  }
  return undefined;
}

/** Where a label ends that may hold brackets of its own; -1 if it doesn't in its line. */
function endOfLabel(text: string, start: number, closes: readonly string[]): number {
  const isEnd = (at: number) => closes.some((close) => text.startsWith(close, at));
  const line = text.indexOf('\n', start);
  const last = line < 0 ? text.length : line;
  if (text[start] === '"') {
    for (let at = start + 1; at < text.length; at += 1) if (text[at] === '"' && isEnd(at + 1)) return at + 1;
    return -1;
  }
  let depth = 0;
  for (let at = start; at < last; at += 1) {
    if (depth === 0 && isEnd(at)) return at;
    if ('([{'.includes(text.charAt(at))) depth += 1;
    else if (')]}'.includes(text.charAt(at)) && depth > 0) depth -= 1;
  }
  for (let at = start; at < last; at += 1) if (isEnd(at)) return at;
  return -1;
}
