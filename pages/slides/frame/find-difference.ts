import { isElement } from './source-slide.ts';
import { savedAttributes } from './write-markup.ts';

/** Texts that stand side by side are one in a file. */
function contentOf(element: Element, isOurs: (node: Node) => boolean): (Element | string)[] {
  const content: (Element | string)[] = [];
  for (const node of element.childNodes) {
    if (isOurs(node)) continue;
    if (isElement(node)) {
      content.push(node);
      continue;
    }
    const { data } = node as CharacterData;
    const last = content.at(-1);
    if (node.nodeType === Node.COMMENT_NODE) content.push(`<!--${data}-->`);
    else if (typeof last === 'string' && !last.startsWith('<!--')) content[content.length - 1] = last + data;
    else if (data) content.push(data);
  }
  // The space behind "</body>" counts as inside, whatever has been put before it.
  return element.localName === 'body' ? content.filter((part) => typeof part !== 'string' || part.trim()) : content;
}

const attributesOf = (element: Element) =>
  savedAttributes(element)
    .map(({ name, value }) => `${name}=${value}`)
    .toSorted()
    .join('\n');

/** The smallest element on the stage whose content or attributes are not those that a text gives when it is read. */
export function findDifference(stage: Element, read: Element, isOurs: (node: Node) => boolean): Element | undefined {
  if (stage.localName !== read.localName || attributesOf(stage) !== attributesOf(read)) {
    return stage.parentElement ?? stage;
  }
  const [shown, found] = [contentOf(stage, isOurs), contentOf(read, () => false)];
  if (shown.length !== found.length) return stage;
  for (const [index, part] of shown.entries()) {
    const other = found[index];
    if (typeof part === 'string' || typeof other === 'string' || !other) {
      if (part !== other) return stage;
      continue;
    }
    const difference = findDifference(part, other, isOurs);
    if (difference) return difference;
  }
  return undefined;
}
