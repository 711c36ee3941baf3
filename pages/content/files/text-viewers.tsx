import type { ReactNode } from 'react';
import { codeLanguageByExtension } from '#pages/base/files/file-kind.ts';
import { t } from '#pages/base/translate.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { BaseEditor } from '../code/BaseEditor.tsx';
import { CodeEditor } from '../code/CodeEditor.tsx';
import { fileEditorOptions } from '../code/file-editor-options.ts';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import type { ViewerFile } from '../viewer-file.ts';
import { FileLoading } from './FileLoading.tsx';
import { FileNotice } from './FileNotice.tsx';
import { HtmlPreview } from './HtmlPreview.tsx';
import { readText } from './read-text.ts';
import { textProblem } from './text-problem.ts';
import type { FileViewerProps } from './viewer-props.ts';

const READ_ONLY = { ...fileEditorOptions, readOnly: true, domReadOnly: true };

export function CodeTextViewer({ file }: FileViewerProps) {
  return (
    <FileText file={file}>
      {(text) => <BaseEditor text={text} language={codeLanguageByExtension(file.file_name)} />}
    </FileText>
  );
}

export function JsonFileViewer({ file }: FileViewerProps) {
  return (
    <FileText file={file}>
      {(text) => <CodeEditor text={text} language={codeLanguageByExtension(file.file_name)} options={READ_ONLY} />}
    </FileText>
  );
}

export function MarkdownFileViewer({ file }: FileViewerProps) {
  return <FileText file={file}>{(text) => <MessageMarkdown isForeign>{text}</MessageMarkdown>}</FileText>;
}

export function HtmlFileViewer({ file }: FileViewerProps) {
  return (
    <FileText file={file}>
      {(text) => <HtmlPreview title={file.file_name} text={text} address={file.file_url} />}
    </FileText>
  );
}

interface FileTextProps {
  readonly file: ViewerFile;
  readonly children: (text: string) => ReactNode;
}

/** Fetches a text where the caller doesn't have it, and draws it. */
function FileText({ file, children }: FileTextProps) {
  const { file_text: known, file_url: address } = file;
  const fetched = useLoaded(async () => (known === undefined ? readText(address) : undefined), [address, known]);
  if (known === undefined && fetched.state === 'loading') return <FileLoading />;
  if (known === undefined && fetched.state === 'failed')
    return <FileNotice file={file} text={t('file_load_failed')} onRetry={fetched.reload} />;
  const { text = '', problem } = fetched.data ?? { text: known };
  if (problem) return <FileNotice file={file} text={t(textProblem(problem, file.file_name))} />;
  return text ? children(text) : <FileNotice file={file} text={t('file_empty')} />;
}
