import type { editor } from 'monaco-editor/editor';

export type TextEdit = Pick<editor.IModelContentChange, 'rangeOffset' | 'rangeLength' | 'text'>;

const MOST_EDITS = 200;
const MOST_CHARACTERS = 100_000;

/** What was typed into a long draft since it was stored whole: little enough to be stored while the page ends. */
export class DraftEdits {
  readonly id = crypto.randomUUID();
  readonly #list: TextEdit[] = [];
  #length = 0;

  get list(): readonly TextEdit[] {
    return this.#list;
  }
  get isShort(): boolean {
    return this.#list.length <= MOST_EDITS && this.#length <= MOST_CHARACTERS;
  }

  add(changes: readonly TextEdit[]): void {
    for (const { rangeOffset, rangeLength, text } of changes) {
      const last = this.#list.at(-1);
      const isTypedOn = last && rangeLength === 0 && rangeOffset === last.rangeOffset + last.text.length;
      if (isTypedOn) this.#list[this.#list.length - 1] = { ...last, text: last.text + text };
      else this.#list.push({ rangeOffset, rangeLength, text });
      this.#length += text.length;
    }
  }
}

export const applyEdits = (draft: string, edits: readonly TextEdit[]): string =>
  edits.reduce(
    (text, { rangeOffset: at, rangeLength, text: added }) => text.slice(0, at) + added + text.slice(at + rangeLength),
    draft,
  );
