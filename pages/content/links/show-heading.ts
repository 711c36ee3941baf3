import { decoded } from './local-path.ts';

/** As the sites that show Markdown name headings: "What's new?" is "whats-new". */
const nameOf = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}\s_-]/gu, '')
    .replace(/\s/g, '-');

/** A name that several headings share counts on: "usage", "usage-1", "usage-2". */
function namesOf(headings: readonly Element[]): readonly string[] {
  const names = new Set<string>();
  const counts = new Map<string, number>();
  for (const { textContent } of headings) {
    const first = nameOf(textContent);
    let name = first;
    for (let count = counts.get(first) ?? 0; names.has(name); counts.set(first, count))
      name = `${first}-${(count += 1)}`;
    names.add(name);
  }
  return [...names];
}

/** Where a link of a table of contents leads: to an anchor, or to a heading of the same text. Tells whether there is one. */
export function showHeading(link: Element, name: string): boolean {
  const text = link.closest('.trelvo-markdown');
  const wanted = decoded(name);
  const anchors = [...(text?.querySelectorAll<HTMLElement>('[data-anchor]') ?? [])];
  const headings = [...(text?.querySelectorAll('h1, h2, h3, h4, h5, h6') ?? [])];
  const place =
    anchors.find(({ dataset }) => dataset.anchor === wanted) ??
    headings[namesOf(headings).indexOf(nameOf(wanted))] ??
    // As in any page.
    (/^(?:top)?$/i.test(wanted) ? text : undefined);
  place?.scrollIntoView({ block: 'start' });
  return Boolean(place);
}
