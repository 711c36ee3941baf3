import type { ReactNode } from 'react';
import { baseName } from '#pages/base/files/file-path.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { FileViewer } from '#pages/content/files/FileViewer.tsx';
import type { ViewerFile } from '#pages/content/viewer-file.ts';
import { Download } from '../results/TaskFolderTree.tsx';
import { useRunning } from '../results/use-running.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import styles from './FilePage.module.css';

interface FilePageProps {
  readonly file: ViewerFile;
  /** Stands below the file. */
  readonly children?: ReactNode;
}

/** A file with its name above it, and the way to keep it. */
export function FilePage({ file, children }: FilePageProps) {
  const { isRunning, run } = useRunning();
  const { file_url: url, file_name } = file;
  const name = baseName(file_name);
  return (
    <ToolCallBaseWrapper
      title={
        <div className={styles.header}>
          <span className={styles.name} title={file_name}>
            {name}
          </span>
          <Download isRunning={isRunning(url)} onStart={() => void run(url, () => downloadTaskFile(url, name))} />
        </div>
      }
    >
      <FileViewer key={url} file={file} />
      {children}
    </ToolCallBaseWrapper>
  );
}
