/** Line ends only: indentation makes nested lists and code. */
export const cleanMarkdown = (text: string) =>
  text
    .replace(/\n{3,}/g, '\n\n')
    .replace(/[^\S\n]+$/gm, '')
    .trim();
