import { useEffect, useEffectEvent, useRef } from 'react';
import type { ChatMessage } from '#contract/records/message.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { useFileMessageActions } from '#pages/chat/results/use-file-message-actions.ts';
import { DEPLOY_URL_KEY, WORKSPACE_ZIP_NAME } from '#pages/core/deliverables.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import { downloadFolderAsZip, type TaskFolder } from './folder-archive.ts';
import { buildTaskFolder } from './task-folder.ts';
import styles from './TaskFilesGallery.module.css';
import { Download, TaskFolderTree } from './TaskFolderTree.tsx';
import { TaskOutputPreview } from './TaskOutputPreview.tsx';
import { useRunning } from './use-running.ts';

interface TaskFilesGalleryProps {
  /** The message that brought the files. */
  readonly data: ChatMessage;
  /** The result of the task lies over its files. */
  readonly isDefaultTab: boolean;
}

const ALL = 'all';

/** All files that a task has brought, to look at and to take away. */
export function TaskFilesGallery({ data, isDefaultTab }: TaskFilesGalleryProps) {
  const dispatch = useAppDispatch();
  const hasResult = useAppSelector(({ history }) => history.finalDisplay !== null);
  const { isRunning, run } = useRunning();
  const { handleFileMessage } = useFileMessageActions();
  const shownFor = useRef<number>(undefined);
  const showResult = useEffectEvent(() => {
    // After a lost connection the same message comes anew: whoever has turned to another result stays there.
    if (hasResult && shownFor.current === data.msg_id) return;
    shownFor.current = data.msg_id;
    void handleFileMessage(data);
  });
  useEffect(() => {
    if (isDefaultTab) showResult();
  }, [isDefaultTab, data]);
  if (isDefaultTab && hasResult) return <TaskOutputPreview />;

  const attachments = (data.attachments ?? []).map(({ file: { file_name, file_url = '' } }) => ({
    file_name,
    file_url,
  }));
  const files = attachments.filter(
    ({ file_name: name, file_url }) => file_url && !name.includes(DEPLOY_URL_KEY) && !name.includes(WORKSPACE_ZIP_NAME),
  );
  const folder = buildTaskFolder(files);
  const download = (name: string, { file_name, file_url }: TaskFolder['files'][number]) =>
    void run(name, () => downloadTaskFile(file_url, baseName(file_name))).catch((error: unknown) => {
      console.error('Download failed:', error);
      toast.error(t('download_failed_check_network'));
    });
  const archive = attachments.find(({ file_name: name, file_url }) => file_url && name === WORKSPACE_ZIP_NAME);
  const downloadAll = () => {
    if (archive) download(ALL, archive);
    else void run(ALL, () => downloadFolderAsZip(folder, `${data.msg_id}-all-task-files`));
  };

  return (
    <ToolCallBaseWrapper
      title={
        <div className={styles.title}>
          {t('all_files_in_this_task')}
          {(archive || files.length > 0) && <Download isRunning={isRunning(ALL)} onStart={downloadAll} />}
        </div>
      }
    >
      {files.length === 0 ? (
        <p className={styles.empty}>{t('gallery_no_data')}</p>
      ) : (
        <TaskFolderTree
          folder={folder}
          isDownloading={isRunning}
          onPreview={(file) => dispatch(studioActions.setPreviewFile(file))}
          onDownloadFile={(file) => download(file.file_name, file)}
          onDownloadFolder={(inner, path) =>
            void run(path, () => downloadFolderAsZip(inner, baseName(path.slice(0, -1))))
          }
        />
      )}
    </ToolCallBaseWrapper>
  );
}
