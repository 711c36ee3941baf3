/** In characters. Minified files and logs have lines that no answer could hold. */
export const MAX_LINE_LENGTH = 500;

/** The part of a long line around a place in it. */
export function cutLine(line: string, place = 0): string {
  if (line.length <= MAX_LINE_LENGTH) return line;
  const start = Math.max(0, Math.min(place - MAX_LINE_LENGTH / 4, line.length - MAX_LINE_LENGTH));
  const end = start + MAX_LINE_LENGTH;
  // A character outside the basic plane takes two places; half of one is damaged text.
  const part = line.slice(start, end).replace(/^[\uDC00-\uDFFF]|[\uD800-\uDBFF]$/g, '');
  return `${start > 0 ? '...' : ''}${part}${end < line.length ? '...' : ''}`;
}
