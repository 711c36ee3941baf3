const DEFINITION = /^ {0,3}\[([^\]\n]+)\]:[ \t]*\S/;

/**
 * Targets of links ("[name]: address") and footnotes ("[^1]: text") stand in blocks of their own, often the last ones.
 * Every block that names one is drawn together with it.
 */
export class Definitions {
  readonly #texts = new Map<string, string>();
  readonly #notes = new Map<string, number>();

  constructor(blocks: readonly string[]) {
    for (const block of blocks) {
      if (!DEFINITION.test(block)) continue;
      for (const text of block.split(/\n(?= {0,3}\[[^\]\n]+\]:)/)) {
        const label = DEFINITION.exec(text)?.[1]?.toLowerCase();
        if (label && !this.#texts.has(label)) this.#texts.set(label, text.trimEnd());
      }
    }
    if (![...this.#texts.keys()].some((label) => label.startsWith('^'))) return;
    for (const block of blocks) {
      if (DEFINITION.test(block)) continue;
      for (const [, label = ''] of block.matchAll(/\[(\^[^\]\s]+)\]/g)) this.#number(label.toLowerCase());
    }
  }

  /** The definitions that a block names, as markdown; undefined when it names a footnote that may still follow. */
  for(block: string): string | undefined {
    if (this.#texts.size === 0 || !block.includes('[') || DEFINITION.test(block)) return '';
    const lower = block.toLowerCase();
    return [...this.#texts].flatMap(([label, text]) => (lower.includes(`[${label}]`) ? [text] : [])).join('\n\n');
  }

  /** The number that a footnote has in the whole text. */
  readonly numberOf = (label: string): number | undefined => this.#notes.get(`^${label.toLowerCase()}`);

  /** The footnotes in the order of their numbers, as a block that follows the text; empty without any. */
  get notes(): string {
    if (this.#notes.size === 0) return '';
    const list = [...this.#notes]
      .map(([label, number]) => {
        const text = this.#texts.get(label)?.replace(/^[^\]]*\]:[ \t]*/, '') ?? '';
        return `${number}. ${text.replaceAll('\n', '\n   ')}`;
      })
      .join('\n');
    return `<section class="footnotes">\n\n${list}\n\n</section>`;
  }

  #number(label: string): void {
    if (this.#texts.has(label) && !this.#notes.has(label)) this.#notes.set(label, this.#notes.size + 1);
  }
}

/** While a text grows its definitions are still to come. */
export const AWAITED_DEFINITIONS: Pick<Definitions, 'for' | 'numberOf' | 'notes'> = {
  for: (block) => (block.includes('[^') ? undefined : ''),
  numberOf: () => undefined,
  notes: '',
};
