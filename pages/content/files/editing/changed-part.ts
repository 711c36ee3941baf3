import type { editor } from 'monaco-editor/editor';

type TextChange = Pick<editor.IModelContentChange, 'rangeOffset' | 'rangeLength' | 'text'>;

/** What has changed in a text since it was kept whole, told from the changes alone: the text may be long. */
export class ChangedPart {
  #length: number;
  /** So many characters at the beginning and at the end are still the same. */
  #before: number;
  #behind: number;

  constructor(length: number) {
    this.#length = length;
    this.#before = length;
    this.#behind = length;
  }

  get before(): number {
    return this.#before;
  }
  get behind(): number {
    return this.#behind;
  }
  get end(): number {
    return this.#length - this.#behind;
  }

  add(changes: readonly TextChange[]): void {
    for (const { rangeOffset, rangeLength, text } of changes) {
      this.#before = Math.min(this.#before, rangeOffset);
      this.#behind = Math.min(this.#behind, this.#length - rangeOffset - rangeLength);
      this.#length += text.length - rangeLength;
    }
  }
}
