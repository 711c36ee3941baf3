import type { editor } from 'monaco-editor/editor';
import { CODE_FONT } from '#pages/ui/theme/tokens.ts';

/** An editor that looks like plain text: nothing to write, no bars, no marks, no hints. */
export const baseEditorOptions: editor.IStandaloneEditorConstructionOptions = {
  readOnly: true,
  domReadOnly: true,
  fontSize: 13,
  lineHeight: 20,
  fontFamily: CODE_FONT,
  minimap: { enabled: false },
  scrollBeyondLastLine: false,
  lineNumbers: 'off',
  lineNumbersMinChars: 0,
  lineDecorationsWidth: 0,
  glyphMargin: false,
  folding: false,
  wordWrap: 'on',
  scrollbar: { vertical: 'hidden', horizontal: 'hidden', useShadows: false, alwaysConsumeMouseWheel: false },
  guides: { indentation: false },
  contextmenu: false,
  mouseStyle: 'default',
  matchBrackets: 'never',
  occurrencesHighlight: 'off',
  renderLineHighlight: 'none',
  hideCursorInOverviewRuler: true,
  overviewRulerBorder: false,
  overviewRulerLanes: 0,
  rulers: [],
  unicodeHighlight: { ambiguousCharacters: false },
  unusualLineTerminators: 'off',
  colorDecorators: false,
  defaultColorDecorators: 'never',
  colorDecoratorsLimit: 0,
  columnSelection: false,
  renderValidationDecorations: 'off',
  bracketPairColorization: { enabled: false },
  padding: { top: 0, bottom: 0 },
  showUnused: false,
  showDeprecated: false,
  hover: { enabled: 'off' },
  parameterHints: { enabled: false },
  quickSuggestions: false,
  suggestOnTriggerCharacters: false,
  wordBasedSuggestions: 'off',
};

/**
 * Settings of every editor. Whether brackets have colours of their own, and how a text without indents is indented, is one
 * choice for the whole page.
 */
export const SHARED_OPTIONS = {
  automaticLayout: true,
  'bracketPairColorization.enabled': false,
  tabSize: 2,
  insertSpaces: true,
};
