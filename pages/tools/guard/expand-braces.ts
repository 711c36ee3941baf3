/** Where the braces that open at `start` close, and the commas between their alternatives. */
function findAlternatives(text: string, start: number): { commas: number[]; end: number } | undefined {
  const commas: number[] = [];
  let depth = 0;
  for (let at = start; at < text.length; at++) {
    if (text[at] === '{') depth++;
    else if (text[at] === ',' && depth === 1) commas.push(at);
    else if (text[at] === '}' && --depth === 0) return { commas, end: at };
  }
  return undefined;
}

/** More texts than anybody means; the caller has to treat the whole as unreadable. */
const MAX_TEXTS = 2000;

/** The texts that a shell or a file pattern makes of `a{b,c}d`; braces without a comma stay as they are. */
export function expandBraces(text: string): string[] {
  const finished: string[] = [];
  const open = [{ text, from: 0 }];
  let rounds = 0;
  for (let next = open.pop(); next; next = open.pop()) {
    if (++rounds > 2 * MAX_TEXTS || finished.length + open.length > MAX_TEXTS)
      throw new RangeError('Too many alternatives in braces');
    const { text: whole, from } = next;
    const start = whole.indexOf('{', from);
    const found = start < 0 ? undefined : findAlternatives(whole, start);
    if (start < 0) finished.push(whole);
    else if (!found?.commas.length) open.push({ text: whole, from: start + 1 });
    else {
      const borders = [start, ...found.commas, found.end];
      const alternatives = borders.slice(1).map((border, index) => whole.slice((borders[index] ?? 0) + 1, border));
      const [before, after] = [whole.slice(0, start), whole.slice(found.end + 1)];
      // The first is taken next, so that all keep their order.
      open.push(...alternatives.map((part) => ({ text: before + part + after, from: start })).toReversed());
    }
  }
  return finished;
}
