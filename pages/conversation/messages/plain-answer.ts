/** A text of the agent as it is read aloud: without its reasoning, its citation numbers and the signs that only shape it. */
export function plainAnswer(markdown: string): string {
  return markdown
    .replace(/<(think|deliver[-_]assets)\b[^>]*>[^]*?<\/\1>/g, '')
    .replace(/\s*(?:<citation[^>]*>[^]*?<\/citation>|\[\[\d+\]\]\([^)]*\)|\[\d+\]\([^)]*\)|\[\^[^\]\s]+\](?!:))/g, '')
    .replace(/<\/?[a-z][^>]*>/gi, ' ')
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/^\s*(?:```|~~~).*$/gm, '')
    .replace(/^\s*\|?[-:| ]+\|[-:| ]*$/gm, '')
    .replace(/^\s*(?:#{1,6}|>|[-*+])\s+/gm, '')
    .replace(/\*\*|__|`/g, '')
    .replaceAll('|', ' ')
    .replace(/\n{2,}/g, '\n')
    .trim();
}
