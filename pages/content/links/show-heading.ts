import { decoded } from './local-path.ts';

/** As the sites that show Markdown name headings: "What's new?" is "whats-new". */
const nameOf = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}\s_-]/gu, '')
    .replace(/\s/g, '-');

/** Where a link of a table of contents leads: to a heading of the same text. Tells whether there is one. */
export function showHeading(link: Element, name: string): boolean {
  const headings = link.closest('.trelvo-markdown')?.querySelectorAll('h1, h2, h3, h4, h5, h6') ?? [];
  const wanted = nameOf(decoded(name));
  const heading = [...headings].find(({ textContent }) => nameOf(textContent) === wanted);
  heading?.scrollIntoView({ block: 'start' });
  return heading !== undefined;
}
