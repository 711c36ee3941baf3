const LIMIT = 200;

/** Which reasoning the user opened or closed; the oldest choices are forgotten. */
class Expansions {
  readonly #choices = new Map<string, boolean>();

  get(key: string): boolean | undefined {
    return this.#choices.get(key);
  }

  set(key: string, isExpanded: boolean): void {
    this.#choices.set(key, isExpanded);
    const [oldest] = this.#choices.keys();
    if (this.#choices.size > LIMIT && oldest !== undefined) this.#choices.delete(oldest);
  }
}

export const expansions = new Expansions();

export function expansionKey(msgId: number | undefined, reasoning: string): string {
  let hash = 0;
  for (let index = 0; index < reasoning.length; index += 1) hash = (hash * 31 + reasoning.charCodeAt(index)) | 0;
  return `${msgId}-${Math.abs(hash).toString(36)}`;
}
