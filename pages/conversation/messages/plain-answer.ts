/** A text of the agent as it is read aloud: without its reasoning and without the signs that only shape it. */
export function plainAnswer(markdown: string): string {
  return markdown
    .replace(/<think[^>]*>[^]*?<\/think>/g, '')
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
