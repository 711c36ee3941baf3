import type { editor } from 'monaco-editor/editor';

/** The text in an editor. More at its end is added there, which costs the same however long the text is. */
export class EditorText {
  readonly #editor: editor.ICodeEditor;
  #text: string;
  #isOwnChange = false;

  constructor(codeEditor: editor.ICodeEditor, text: string, onChange: (text: string) => void) {
    this.#editor = codeEditor;
    this.#text = text;
    codeEditor.onDidChangeModelContent(() => {
      if (this.#isOwnChange) return;
      this.#text = codeEditor.getValue();
      onChange(this.#text);
    });
  }

  show(text: string): void {
    const model = this.#editor.getModel();
    if (!model || text === this.#text) return;
    this.#isOwnChange = true;
    // A line break may be cut in two: then its second half would become another one.
    if (this.#text && text.startsWith(this.#text) && !this.#text.endsWith('\r')) {
      const end = model.getFullModelRange().collapseToEnd();
      model.applyEdits([{ range: end, text: text.slice(this.#text.length) }]);
    } else {
      model.setValue(text);
    }
    this.#isOwnChange = false;
    this.#text = text;
  }
}
