import type { editor } from 'monaco-editor/editor';

/** A whole file, with numbered lines; the editor helps with nothing but colours. */
export const fileEditorOptions: editor.IStandaloneEditorConstructionOptions = {
  fontSize: 13,
  lineHeight: 20,
  fontFamily: "'SF Mono', 'Monaco', 'Inconsolata', 'Roboto Mono', 'Source Code Pro', monospace",
  selectOnLineNumbers: true,
  roundedSelection: false,
  scrollBeyondLastLine: false,
  wordWrap: 'off',
  lineNumbers: 'on',
  renderWhitespace: 'selection',
  renderValidationDecorations: 'off',
  showUnused: false,
  showDeprecated: false,
  occurrencesHighlight: 'off',
  hover: { enabled: 'off' },
  parameterHints: { enabled: false },
  quickSuggestions: false,
  suggestOnTriggerCharacters: false,
  wordBasedSuggestions: 'off',
  glyphMargin: false,
  folding: false,
  foldingHighlight: false,
  unfoldOnClickAfterEndOfLine: false,
  showFoldingControls: 'never',
  minimap: { enabled: true },
  // 'always' looks for the brackets around the caret after each key, in a long log for 20 ms.
  matchBrackets: 'near',
};
