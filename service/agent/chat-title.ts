const LONGEST = 40;

/** A short title for a chat: the first line of what was asked, cut at a word. */
export function titleOf(instruction: string): string {
  const [line = ''] = instruction.trim().split('\n');
  const title = line.replace(/[\s.,!?。，！？]+$/, '');
  if (title.length <= LONGEST) return title.charAt(0).toUpperCase() + title.slice(1);
  const cut = title.slice(0, LONGEST).replace(/\s+\S*$/, '');
  return `${cut.charAt(0).toUpperCase()}${cut.slice(1)}…`;
}
