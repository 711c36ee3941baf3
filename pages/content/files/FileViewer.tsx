import type { ViewerFile } from '../viewer-file.ts';

interface FileViewerProps {
  readonly file: ViewerFile;
}

/** Any file, shown as what it is. It fills its place. */
export function FileViewer({ file }: FileViewerProps) {
  return <p>{file.file_name}</p>;
}
