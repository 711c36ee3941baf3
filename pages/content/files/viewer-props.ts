import type { ViewerFile } from '../viewer-file.ts';

export interface FileViewerProps {
  readonly file: ViewerFile;
}
