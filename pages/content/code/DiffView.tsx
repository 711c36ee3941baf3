import type { editor } from 'monaco-editor/editor';
import { useLayoutEffect, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { baseEditorOptions, SHARED_OPTIONS } from './base-editor-options.ts';
import { useEditorRuntime } from './use-editor-runtime.ts';
import './DiffView.css';

interface DiffViewProps {
  readonly original: string;
  readonly modified: string;
  readonly originalLanguage?: string;
  readonly modifiedLanguage?: string;
  readonly height?: number | string;
  readonly wrapperProps?: { readonly fontSize?: number };
}

const OPTIONS: editor.IStandaloneDiffEditorConstructionOptions = {
  ...baseEditorOptions,
  ...SHARED_OPTIONS,
  // Room for the signs of removed and added lines.
  lineDecorationsWidth: 18,
  renderSideBySide: false,
  enableSplitViewResizing: false,
  diffWordWrap: 'on',
  // A changed indentation is a change.
  ignoreTrimWhitespace: false,
  renderOverviewRuler: false,
  renderMarginRevertIcon: false,
  renderGutterMenu: false,
  codeLens: false,
  accessibilityVerbose: false,
};

/** What an edit changed: removed and added lines in one column. */
export function DiffView(props: DiffViewProps) {
  const { original, modified, originalLanguage = 'markdown', modifiedLanguage = 'markdown' } = props;
  const { height = 400, wrapperProps } = props;
  const fontSize = wrapperProps?.fontSize ?? baseEditorOptions.fontSize;
  const box = useRef<HTMLDivElement>(null);
  const runtime = useEditorRuntime(box);

  useLayoutEffect(() => {
    if (!runtime || !box.current) return undefined;
    const { createDiffEditor, createModel } = runtime.editor;
    const view = createDiffEditor(box.current, { ...OPTIONS, fontSize });
    const texts = {
      original: createModel(original, originalLanguage),
      modified: createModel(modified, modifiedLanguage),
    };
    view.setModel(texts);
    // As an option of the whole view the name would be lost again.
    view.getModifiedEditor().updateOptions({ ariaLabel: t('diff_view') });
    return () => {
      view.dispose();
      texts.original.dispose();
      texts.modified.dispose();
    };
  }, [runtime, original, modified, originalLanguage, modifiedLanguage, fontSize]);

  return <div ref={box} className="diff-editor" style={{ height }} />;
}
