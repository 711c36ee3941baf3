import type { editor } from 'monaco-editor/editor';
import { addedTo } from '#pages/base/growing-text.ts';

/** The text in an editor. More at its end is added there, which costs the same however long the text is. */
export class EditorText {
  readonly #editor: editor.ICodeEditor;
  /** Not known after a change that nobody wanted to hear of: taking a long text costs more than typing a letter. */
  #text: string | undefined;
  #isOwnChange = false;
  /** A line break may be cut in two: added to the first half, the second would become another one. */
  #endsInLineBreak: boolean;

  constructor(codeEditor: editor.ICodeEditor, text: string, onChange?: (text: string) => void) {
    this.#editor = codeEditor;
    this.#text = text;
    this.#endsInLineBreak = text.endsWith('\r');
    codeEditor.onDidChangeModelContent(() => {
      if (this.#isOwnChange) return;
      this.#text = onChange && codeEditor.getValue();
      if (this.#text !== undefined) onChange?.(this.#text);
    });
  }

  show(text: string): void {
    const model = this.#editor.getModel();
    if (!model || text === this.#text) return;
    const added = this.#text && !this.#endsInLineBreak ? addedTo(this.#text, text) : undefined;
    this.#isOwnChange = true;
    if (added === undefined) {
      model.setValue(text);
    } else {
      const end = model.getFullModelRange().collapseToEnd();
      model.applyEdits([{ range: end, text: added }]);
    }
    this.#isOwnChange = false;
    this.#endsInLineBreak = (added ?? text).endsWith('\r');
    this.#text = text;
  }
}
