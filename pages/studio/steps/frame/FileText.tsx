import { codeLanguageByExtension } from '#pages/base/files/file-kind.ts';
import { FilePreviewTabs } from './FilePreviewTabs.tsx';
import { ToolCodeText } from './ToolCodeText.tsx';

interface FileTextProps {
  readonly path: string;
  readonly text: string;
  readonly isGrowing?: boolean;
}

/** The text of a file: markdown can also be seen drawn, all others as code. */
export function FileText({ path, text, isGrowing }: FileTextProps) {
  return path.endsWith('.md') ? (
    <FilePreviewTabs text={text} isGrowing={isGrowing} />
  ) : (
    <ToolCodeText text={text} language={codeLanguageByExtension(path)} isGrowing={isGrowing} />
  );
}
