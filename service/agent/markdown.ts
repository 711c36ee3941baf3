const LONGEST = 4000;

/** Somebody's words inside a markdown text, where they must not turn into markup. */
export const plain = (text: string): string => text.replace(/[\\`*_[\]<>#|$~&]/g, '\\$&');

/** Text of the user's machine as a block that its own back-ticks cannot end. */
export function block(text: string): string {
  const shown = text.length > LONGEST ? `${text.slice(0, LONGEST)}\n…` : text;
  const fence = '`'.repeat(Math.max(3, ...[...shown.matchAll(/`+/g)].map(([ticks]) => ticks.length + 1)));
  return `${fence}text\n${shown.trimEnd()}\n${fence}`;
}
