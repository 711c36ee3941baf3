import type { editor } from 'monaco-editor/editor';
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import './CodeEditor.css';
import { SHARED_OPTIONS } from './base-editor-options.ts';
import { EditorText } from './editor-text.ts';
import { followEnd } from './follow-end.ts';
import { openDetectedLinks } from './open-detected-links.ts';
import { useEditorRuntime, type EditorRuntime } from './use-editor-runtime.ts';

export interface CodeEditorProps {
  readonly text?: string;
  /** As the editor names it, such as "typescript"; one that it doesn't know is not coloured. */
  readonly language?: string;
  readonly options?: editor.IEditorOptions;
  /** The page's own theme when absent. */
  readonly theme?: string;
  /** Whether more text follows: its end stays in view until the user scrolls up. */
  readonly isGrowing?: boolean;
  readonly onMount?: (editor: editor.IStandaloneCodeEditor, runtime: EditorRuntime) => void;
  readonly onChange?: (text: string) => void;
}

interface OpenEditor {
  readonly codeEditor: editor.IStandaloneCodeEditor;
  readonly content: EditorText;
}

/** What stands there until the editor does: enough for its first screen. */
const PREVIEW_LENGTH = 4000;

/** The code editor, as large as its box. It starts when it comes into view. */
export function CodeEditor(props: CodeEditorProps) {
  const { text = '', language = 'plaintext', options, theme, isGrowing = false } = props;
  const box = useRef<HTMLDivElement>(null);
  const position = useRef<editor.ICodeEditorViewState>(null);
  const runtime = useEditorRuntime(box, theme);
  const [open, setOpen] = useState<OpenEditor>();

  const start = useEffectEvent(({ editor: { create } }: EditorRuntime, place: HTMLElement): OpenEditor => {
    const codeEditor = create(place, {
      ariaLabel: t('code_view'),
      ...options,
      ...SHARED_OPTIONS,
      value: text,
      language,
    });
    if (position.current) codeEditor.restoreViewState(position.current);
    openDetectedLinks(codeEditor);
    const tellChange = props.onChange && ((changed: string) => props.onChange?.(changed));
    return { codeEditor, content: new EditorText(codeEditor, text, tellChange) };
  });
  const tellMounted = useEffectEvent((codeEditor: editor.IStandaloneCodeEditor, program: EditorRuntime) =>
    props.onMount?.(codeEditor, program),
  );

  useLayoutEffect(() => {
    if (!runtime || !box.current) return undefined;
    const started = start(runtime, box.current);
    setOpen(started);
    tellMounted(started.codeEditor, runtime);
    return () => {
      position.current = started.codeEditor.saveViewState();
      started.codeEditor.dispose();
      setOpen(undefined);
    };
  }, [runtime]);
  useLayoutEffect(() => open?.content.show(text), [open, text]);
  useLayoutEffect(() => (open && isGrowing ? followEnd(open.codeEditor) : undefined), [open, isGrowing]);
  useLayoutEffect(() => {
    if (options) open?.codeEditor.updateOptions(options);
  }, [open, options]);
  useLayoutEffect(() => {
    const model = open?.codeEditor.getModel();
    if (model) runtime?.editor.setModelLanguage(model, language);
  }, [open, runtime, language]);

  return (
    <div ref={box} className="code-editor">
      {!open && <pre className="code-editor-preview">{text.slice(0, PREVIEW_LENGTH)}</pre>}
    </div>
  );
}
