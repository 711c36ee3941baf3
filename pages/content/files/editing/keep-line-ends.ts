/** The text with each line ended by "\n", as the editor hands it out. */
export const withLineFeeds = (text: string): string => text.replace(/\r\n?/g, '\n');

/**
 * An edited text with the line ends of the original: those before the first change and behind the last stay as they were,
 * in between stands the usual one of the file.
 */
export function keepLineEnds(original: string, edited: string): string {
  if (!original.includes('\r')) return edited;
  const usual = usualLineEnd(original);
  const [start, startOfEdit] = commonStart(original, edited);
  const [end, endOfEdit] = commonEnd(original, edited, start, startOfEdit);
  const changed = edited.slice(startOfEdit, endOfEdit).replaceAll('\n', usual);
  return original.slice(0, start) + changed + original.slice(end);
}

function usualLineEnd(text: string): string {
  const counts = new Map<string, number>();
  for (const [lineEnd] of text.matchAll(/\r\n?|\n/g)) counts.set(lineEnd, (counts.get(lineEnd) ?? 0) + 1);
  return [...counts].reduce((most, next) => (next[1] > most[1] ? next : most))[0];
}

/** How far both texts are the same, from their beginning. */
function commonStart(original: string, edited: string): readonly [number, number] {
  let at = 0;
  let atEdit = 0;
  while (at < original.length && atEdit < edited.length) {
    if (original[at] === '\r') {
      if (edited[atEdit] !== '\n') break;
      if (original[at + 1] === '\n') at++;
    } else if (original[at] !== edited[atEdit]) break;
    at++;
    atEdit++;
  }
  return [at, atEdit];
}

/** From where on both texts are the same, without what is common at their beginning. */
function commonEnd(original: string, edited: string, start: number, startOfEdit: number): readonly [number, number] {
  let at = original.length;
  let atEdit = edited.length;
  while (at > start && atEdit > startOfEdit) {
    const isLineEnd = original[at - 1] === '\n' || original[at - 1] === '\r';
    if (isLineEnd ? edited[atEdit - 1] !== '\n' : original[at - 1] !== edited[atEdit - 1]) break;
    at -= original[at - 1] === '\n' && original[at - 2] === '\r' ? 2 : 1;
    atEdit--;
  }
  return [at, atEdit];
}
