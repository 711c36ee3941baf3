import { baseName } from '#pages/base/file-path.ts';
import { FileViewer } from '#pages/content/files/FileViewer.tsx';
import { downloadByUrl } from '#pages/core/files/download.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Download } from '../results/TaskFolderTree.tsx';
import { useRunning } from '../results/use-running.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import styles from './FileTab.module.css';

/** One file that the user opened, from the chat or from the files of the task. */
export default function FileTab() {
  const file = useAppSelector(({ studio }) => studio.previewFile);
  const { isRunning, run } = useRunning();
  if (!file?.file_url || !file.file_name) return null;
  const { file_url: url, file_name } = file;
  const name = baseName(file_name);
  return (
    <ToolCallBaseWrapper
      title={
        <div className={styles.header}>
          <span className={styles.name} title={file_name}>
            {name}
          </span>
          <Download isRunning={isRunning(url)} onStart={() => void run(url, () => downloadByUrl(url, name))} />
        </div>
      }
    >
      <FileViewer key={url} file={{ ...file, file_name, file_url: url }} />
    </ToolCallBaseWrapper>
  );
}
