import type { editor } from 'monaco-editor/editor';

export interface LineToReveal {
  readonly lineNumber?: number;
  readonly matchText?: string;
}

const MARK_MS = 3000;

/** Brings a line into the middle and marks it for a moment, or what is looked for in it. */
export function revealLine(codeEditor: editor.ICodeEditor, { lineNumber = 1, matchText }: LineToReveal): void {
  const model = codeEditor.getModel();
  if (!model) return;
  const line = Math.min(Math.max(lineNumber, 1), model.getLineCount());
  const at = matchText ? model.getLineContent(line).indexOf(matchText) : -1;
  const column = at < 0 ? model.getLineFirstNonWhitespaceColumn(line) || 1 : at + 1;
  codeEditor.revealLineInCenter(line);
  codeEditor.setPosition({ lineNumber: line, column });
  codeEditor.focus();
  if (!matchText) return;

  const range = {
    startLineNumber: line,
    startColumn: column,
    endLineNumber: line,
    endColumn: at < 0 ? model.getLineMaxColumn(line) : column + matchText.length,
  };
  const options =
    at < 0 ? { isWholeLine: true, className: 'code-highlight-line' } : { inlineClassName: 'code-highlight-match' };
  const marks = codeEditor.createDecorationsCollection([{ range, options }]);
  setTimeout(() => marks.clear(), MARK_MS);
}
