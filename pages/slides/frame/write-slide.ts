import type { Token } from 'parse5';
import { findDifference } from './find-difference.ts';
import { ELEMENT_ID, isElement, type SourceSlide, type WrittenElement, type WrittenNode } from './source-slide.ts';
import { isVoid, savedAttributes, writeAttribute, writeLeaf, writeTag } from './write-markup.ts';

interface Patch {
  readonly from: number;
  readonly to: number;
  readonly text: string;
}
type IsOurs = (node: Node) => boolean;

/**
 * The text of a slide with what was edited on the stage in it, and nothing else changed. `isOurs` tells the nodes that
 * the editor itself has put there.
 */
export function writeSlide(slide: SourceSlide, root: Element, isOurs: IsOurs = () => false): string {
  const fromStage = new Set<Element>();
  for (;;) {
    const text = new SlideWriter(slide, isOurs, fromStage).write(root);
    if (text === slide.text) return text;
    // Elements that were closed in the wrong order are built twice by browsers: their text says something else than the
    // stage shows. What is around them is then written as it stands there.
    let odd: Element | null | undefined = findDifference(
      root,
      new DOMParser().parseFromString(text, 'text/html').documentElement,
      isOurs,
    );
    while (odd && fromStage.has(odd)) odd = odd.parentElement;
    if (!odd) return text;
    fromStage.add(odd);
  }
}

/** A tag that the text leaves out, as that of a table's body, has no room for them. */
function hasOtherAttributes(element: Element, { attributes }: WrittenElement): boolean {
  const saved = savedAttributes(element);
  return saved.length !== attributes.size || saved.some(({ name, value }) => attributes.get(name) !== value);
}

class SlideWriter {
  readonly #slide: SourceSlide;
  readonly #isOurs: IsOurs;
  readonly #fromStage: ReadonlySet<Element>;
  readonly #lineEnd: string;
  /** Of two elements with one id, the second is a copy. */
  readonly #used = new Set<string>();

  constructor(slide: SourceSlide, isOurs: IsOurs, fromStage: ReadonlySet<Element>) {
    this.#slide = slide;
    this.#isOurs = isOurs;
    this.#fromStage = fromStage;
    this.#lineEnd = slide.text.includes('\r\n') ? '\r\n' : '\n';
  }

  write(root: Element): string {
    const { text } = this.#slide;
    const written = this.#writtenOf(root);
    return written ? this.#apply(this.#patchesOf(root, written), 0, text.length) : text;
  }

  #writtenOf(element: Element): WrittenElement | undefined {
    return this.#slide.written.get(element.getAttribute(ELEMENT_ID) ?? '');
  }

  #childrenOf(element: Element): Node[] {
    return [...element.childNodes].filter((node) => !this.#isOurs(node));
  }

  /** Documents know one line end, whatever their file has. */
  #inFile(text: string): string {
    return text.replaceAll('\n', this.#lineEnd);
  }

  #apply(patches: readonly Patch[], from: number, to: number): string {
    let text = '';
    let at = from;
    for (const patch of patches.toSorted((one, other) => one.from - other.from || one.to - other.to)) {
      text += this.#slide.text.slice(at, patch.from) + patch.text;
      at = patch.to;
    }
    return text + this.#slide.text.slice(at, to);
  }

  #patchesOf(element: Element, written: WrittenElement): Patch[] {
    const patches = this.#attributePatches(element, written);
    const { tag, children: before } = written;
    if (isVoid(tag) || tag === 'template') return patches;

    const nodes = this.#childrenOf(element);
    const isUnmoved =
      before?.length === nodes.length && nodes.every((node, index) => this.#isStill(node, before[index]));
    if (!isUnmoved || this.#fromStage.has(element)) return [...patches, this.#contentPatch(element, nodes, written)];
    nodes.forEach((node, index) => {
      const { at, data, id } = before[index] as WrittenNode;
      if (isElement(node)) {
        this.#used.add(id ?? '');
        patches.push(...this.#patchesOf(node, this.#writtenOf(node) as WrittenElement));
      } else if (at && (node as CharacterData).data !== data) {
        patches.push({ from: at.startOffset, to: at.endOffset, text: this.#inFile(writeLeaf(node)) });
      }
    });
    return patches;
  }

  #attributePatches(element: Element, { at, attributes }: WrittenElement): Patch[] {
    if (!at?.startTag) return [];
    const { endOffset } = at.startTag;
    const end = endOffset - (this.#slide.text.slice(0, endOffset).endsWith('/>') ? 2 : 1);
    // Some are written in another case than the document has them, such as "viewBox".
    const placeOf = (name: string): Token.Location | undefined => at.attrs?.[name.toLowerCase()];
    const patches = savedAttributes(element)
      .filter(({ name, value }) => attributes.get(name) !== value)
      .map((attribute): Patch => {
        const place = placeOf(attribute.name);
        const text = this.#inFile(writeAttribute(attribute));
        if (!place) return { from: end, to: end, text: ` ${text}` };
        return { from: place.startOffset, to: place.endOffset, text };
      });
    for (const name of attributes.keys()) {
      const place = element.hasAttribute(name) ? undefined : placeOf(name);
      if (place) patches.push({ from: place.startOffset - 1, to: place.endOffset, text: '' });
    }
    return patches;
  }

  #isStill(node: Node, was: WrittenNode | undefined): boolean {
    if (!isElement(node)) return was?.type === node.nodeType && Boolean(was.at ?? was.data === (node as Text).data);
    const id = node.getAttribute(ELEMENT_ID);
    const written = this.#writtenOf(node);
    if (id === null || was?.id !== id || written?.tag !== node.localName) return false;
    return written.at?.startTag !== undefined || !hasOtherAttributes(node, written);
  }

  /** Children came, went or moved: the content is put together anew, from the texts of those that are still there. */
  #contentPatch(element: Element, nodes: readonly Node[], { at, children: before = [] }: WrittenElement): Patch {
    const places = before.flatMap(({ at: place }) => place ?? []);
    const from =
      at?.startTag?.endOffset ?? Math.min(this.#slide.text.length, ...places.map(({ startOffset }) => startOffset));
    const to = at?.endTag?.startOffset ?? Math.max(from, ...places.map(({ endOffset }) => endOffset));
    if (this.#fromStage.has(element)) return { from, to, text: nodes.map((node) => this.#fromScreen(node)).join('') };

    let next = 0;
    const texts = nodes.map((node, order) => {
      if (isElement(node)) return this.#writeElement(node, this.#isFollowedAsBefore(node, nodes[order + 1], before));
      const index = before.findIndex(
        (was, place) => place >= next && was.at && was.type === node.nodeType && was.data === (node as Text).data,
      );
      const place = before[index]?.at;
      if (!place) return this.#inFile(writeLeaf(node));
      next = index + 1;
      // A text behind "</body>" counts as inside.
      return this.#slide.text.slice(place.startOffset, Math.min(place.endOffset, to));
    });
    return { from, to, text: texts.join('') };
  }

  /** Then an end that the text leaves out is still clear. */
  #isFollowedAsBefore(element: Element, next: Node | undefined, before: readonly WrittenNode[]): boolean {
    const place = before.findIndex(({ id }) => id !== undefined && id === element.getAttribute(ELEMENT_ID));
    const was = before[place + 1];
    return place >= 0 && (next ? this.#isStill(next, was) : !was);
  }

  #writeElement(element: Element, isEndClear = false): string {
    const id = element.getAttribute(ELEMENT_ID) ?? '';
    const written = this.#writtenOf(element);
    const { localName: tag } = element;
    if (!written?.at || !written.children || written.tag !== tag || this.#used.has(id)) return this.#anew(element);
    this.#used.add(id);
    const { startOffset, endOffset, endTag } = written.at;
    const text = this.#apply(this.#patchesOf(element, written), startOffset, endOffset);
    return endTag || isEndClear || isVoid(tag) ? text : `${text}</${tag}>`;
  }

  /** A new element; what it took over from the slide brings its text along. */
  #anew(element: Element): string {
    const content = this.#childrenOf(element).map((node) =>
      isElement(node) ? this.#writeElement(node) : this.#inFile(writeLeaf(node)),
    );
    return this.#around(element, content.join(''));
  }

  #fromScreen(node: Node): string {
    if (!isElement(node)) return this.#inFile(writeLeaf(node));
    return this.#around(
      node,
      this.#childrenOf(node)
        .map((child) => this.#fromScreen(child))
        .join(''),
    );
  }

  #around(element: Element, content: string): string {
    const { localName: tag } = element;
    const start = this.#inFile(writeTag(element));
    if (isVoid(tag)) return start;
    return `${start}${tag === 'template' ? this.#inFile(element.innerHTML) : content}</${tag}>`;
  }
}
