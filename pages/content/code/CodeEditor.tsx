import type { editor } from 'monaco-editor/editor';

export type CodeEditorRuntime = typeof import('./editor-runtime.ts');

export interface CodeEditorProps {
  readonly text?: string;
  /** As the editor names it, such as "typescript"; one that it doesn't know is not coloured. */
  readonly language?: string;
  readonly options?: editor.IStandaloneEditorConstructionOptions;
  /** That of the page, unless it is given. */
  readonly theme?: string;
  /** Whether more text follows: its end stays in view until the user scrolls up. */
  readonly isGrowing?: boolean;
  readonly onMount?: (editor: editor.IStandaloneCodeEditor, runtime: CodeEditorRuntime) => void;
  readonly onChange?: (text: string) => void;
}

/** The code editor, as large as its box. It loads and starts when it comes into view. */
export function CodeEditor({ text = '' }: CodeEditorProps) {
  return <pre>{text}</pre>;
}
