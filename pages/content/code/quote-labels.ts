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

const quote = (label: string) => `"${label.trim().replaceAll('"', '#quot;').replaceAll('`', '#96;')}"`;

/** Puts the labels of a flow chart into quotes that can't be read without: A[Client (React)], -->|f(x)|, subgraph Shop (web). */
export function quoteLabels(text: string): string {
  return quoteNodes(text)
    .replace(/([->=.xo~]\s*)\|([^|\n]*)\|/g, (whole, arrow: string, label: string) =>
      SIGNS.test(label) && !/^\s*"[^"]*"\s*$/.test(label) ? `${arrow}|${quote(label)}|` : whole,
    )
    .replace(/^([ \t]*subgraph[ \t]+)([^"\n[\]]*[()][^"\n[\]]*)$/gm, (_whole, start: string, title: string) => {
      return start + quote(title);
    });
}

function quoteNodes(text: string): string {
  let quoted = '';
  let end = 0;
  for (const { 0: found, index } of text.matchAll(NODE)) {
    if (index < end || found.startsWith('"')) continue;
    const shape = SHAPES.find(([open]) => text.startsWith(open, index));
    const start = index + (shape?.[0].length ?? 0);
    const close = shape ? endOfLabel(text, start, shape[1]) : -1;
    if (close < 0) continue;
    const label = text.slice(start, close);
    const isWhole = /^\s*"[^"]*"\s*$/.test(label) || !SIGNS.test(label);
    quoted += text.slice(end, start) + (isWhole ? label : quote(label.replace(/^\s*"([^]*)"\s*$/, '$1')));
    end = close;
  }
  return quoted + text.slice(end);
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
