import type { Nodes } from 'mdast';
import { markdownParser } from './parse-markdown.ts';

/**
 * Targets of links ("[name]: address") and footnotes ("[^1]: text") stand in blocks of their own, often the last ones.
 * Every block that names one is drawn together with it.
 */
export class Definitions {
  /** Markdown that defines the label once more. */
  readonly #targets = new Map<string, string>();
  readonly #notes = new Map<string, string>();
  readonly #numbers = new Map<string, number>();

  constructor(blocks: readonly string[]) {
    // Whether it holds a definition is the parser's to say.
    for (const block of blocks) if (block.includes(']:')) this.#read(markdownParser.parse(block), block);
    if (this.#notes.size === 0) return;
    for (const block of blocks)
      for (const [, label = ''] of block.matchAll(/(?<!^ {0,3}(?=\S+:))\[\^([^\]\s]+)\]/gm))
        this.#number(label.toLowerCase());
  }

  /** The definitions that a block names, as markdown. */
  for(block: string): string {
    if (this.#targets.size + this.#notes.size === 0 || !block.includes('[')) return '';
    const text = normalized(block);
    const named = [...this.#targets].flatMap(([label, target]) => (text.includes(label) ? [target] : []));
    // Their texts stand at the end; here the parser only needs to know that they exist.
    for (const label of this.#notes.keys()) if (text.includes(normalized(`[^${label}]`))) named.push(`[^${label}]: .`);
    return named.join('\n\n');
  }

  /** The number that a footnote has in the whole text. */
  readonly numberOf = (label: string): number | undefined => this.#numbers.get(label.toLowerCase());

  /** The footnotes in the order of their numbers, as a block that follows the text; empty without any. */
  get notes(): string {
    if (this.#numbers.size === 0) return '';
    const list = [...this.#numbers].map(([label, number]) => {
      const mark = `${number}. `;
      return mark + (this.#notes.get(label) ?? '').replaceAll('\n', `\n${' '.repeat(mark.length)}`);
    });
    return `<section class="footnotes">\n\n${list.join('\n')}\n\n</section>`;
  }

  #read(node: Nodes, source: string): void {
    if (node.type === 'definition') {
      const address = node.url.replace(/[<>\\\s]/g, encodeURIComponent);
      const title = node.title ? ` "${node.title.replace(/["\\]/g, '\\$&').replace(/\s*\n\s*/g, ' ')}"` : '';
      const [label = ''] = /\[(?:\\.|[^\]\\])+\]/.exec(source.slice(node.position?.start.offset)) ?? [];
      const name = normalized(label);
      if (!this.#targets.has(name)) this.#targets.set(name, `${label}: <${address}>${title}`);
    } else if (node.type === 'footnoteDefinition') {
      const start = node.children[0]?.position?.start.offset ?? 0;
      const end = node.children.at(-1)?.position?.end.offset ?? 0;
      const text = source.slice(start, end).replace(/\n(?: {1,4}|\t)/g, '\n');
      if (!this.#notes.has(node.identifier)) this.#notes.set(node.identifier, text);
    } else if ('children' in node) {
      for (const child of node.children) this.#read(child, source);
    }
  }

  #number(label: string): void {
    if (this.#notes.has(label) && !this.#numbers.has(label)) this.#numbers.set(label, this.#numbers.size + 1);
  }
}

/** Labels that differ in case or blanks name the same. */
const normalized = (text: string) => text.toLowerCase().toUpperCase().replace(/\s+/g, ' ');

interface KnownDefinitions {
  /** Undefined when the block names a footnote that may still follow. */
  readonly for: (block: string) => string | undefined;
  readonly numberOf: (label: string) => number | undefined;
  readonly notes: string;
}

/** While a text grows its definitions are still to come. */
export const AWAITED_DEFINITIONS: KnownDefinitions = {
  for: (block) => (block.includes('[^') ? undefined : ''),
  numberOf: () => undefined,
  notes: '',
};
