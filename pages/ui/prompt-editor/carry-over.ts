/**
 * The user goes on in a text that has been replaced meanwhile: what they changed from `before` to `typed` is done to the
 * text that took its place.
 */
export function carryOver(before: string, typed: string, present: string): string {
  const most = Math.min(before.length, typed.length);
  let head = 0;
  while (head < most && before[head] === typed[head]) head += 1;
  let tail = 0;
  while (tail < most - head && before.at(-1 - tail) === typed.at(-1 - tail)) tail += 1;

  const rest = before.slice(head);
  const added = typed.slice(head, typed.length - tail);
  if (!present.endsWith(rest)) return present + added;
  return present.slice(0, present.length - rest.length) + added + before.slice(before.length - tail);
}
