import { useCallback, useRef } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { selectNewestResults } from '#pages/chat/results/newest-results.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { downloadBlob } from '#pages/core/files/download.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import { downloadFolderAsZip, type TaskFolder } from './folder-archive.ts';
import { buildTaskFolder } from './task-folder.ts';
import { TaskFilesGallery } from './TaskFilesGallery.tsx';
import styles from './TaskFilesGallery.module.css';
import { TaskFolderTree } from './TaskFolderTree.tsx';
import { useRunning } from './use-running.ts';

/** The files of a task that works in the cloud: what lies there while it runs, then what it has brought. */
export default function WorkspaceTab({ isVisible }: PanelTabProps) {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const isFinished = useAppSelector(
    ({ history }) => history.chatHistoryMap[chatId ?? 0]?.chat_status === ChatStatus.Finished,
  );
  if (chatId && !isFinished && isVisible) return <RunningWorkspace chatId={chatId} />;
  return <NewestResults />;
}

function NewestResults() {
  const newest = useAppSelector(selectNewestResults);
  if (newest) return <TaskFilesGallery data={newest} isDefaultTab={false} />;
  return <p className={styles.empty}>{t('empty_files_tip')}</p>;
}

/** The panel shows one file at a time; the memory of the one before is given back. */
let shownAddress = '';
/** A download that the user has just begun may first ask the service what it may do. */
const RELEASE_DELAY_MS = 60_000;

function RunningWorkspace({ chatId }: { readonly chatId: number }) {
  const dispatch = useAppDispatch();
  const { isRunning, run } = useRunning();
  const wantedFile = useRef<string>(undefined);
  const mayBeGone = useAppSelector(
    (state) =>
      state.history.chatHistoryMap[chatId]?.chat_status !== ChatStatus.Generating &&
      selectNewestResults(state) !== undefined,
  );
  const list = useLoaded((quietly) => chatApi.listWorkspaceFiles({ chat_id: chatId }, quietly), [chatId]);
  const fetchFile = useCallback(
    (path: string) => chatApi.getWorkspaceFile({ chat_id: chatId, file_path: path }),
    [chatId],
  );
  // The computer of a task that has stopped may be gone: what it brought before is still there.
  if (list.state === 'failed') return mayBeGone ? <NewestResults /> : <LoadFailure onRetry={list.reload} />;
  if (list.state !== 'ready') return null;

  const paths = (list.data.files ?? [])
    .map(({ file_path: path }) => path)
    .filter((path) => path && !path.endsWith('/'));
  if (paths.length === 0) return <NewestResults />;
  const folder = buildTaskFolder(paths.map((path) => ({ file_name: path, file_url: path })));
  const withFile = (path: string, use: (content: Blob) => void) =>
    void run(path, async () => {
      try {
        use(await fetchFile(path));
      } catch (error) {
        console.error('Failed to fetch a file of the workspace:', error);
        toast.error(t('download_failed_check_network'));
      }
    });
  const preview = ({ file_name }: TaskFolder['files'][number]) => {
    wantedFile.current = file_name;
    withFile(file_name, (content) => {
      // The user may have gone on to another file or task while it came.
      if (wantedFile.current !== file_name || appStore.getState().history.currentChatId !== chatId) return;
      const last = shownAddress;
      setTimeout(() => URL.revokeObjectURL(last), RELEASE_DELAY_MS);
      shownAddress = URL.createObjectURL(content);
      dispatch(studioActions.setPreviewFile({ file_name, file_url: shownAddress }));
    });
  };
  return (
    <ToolCallBaseWrapper title={t('all_files_in_this_task')}>
      <TaskFolderTree
        folder={folder}
        isDownloading={isRunning}
        onPreview={preview}
        onDownloadFile={({ file_name }) => withFile(file_name, (content) => downloadBlob(content, baseName(file_name)))}
        onDownloadFolder={(inner, path) =>
          void run(path, () => downloadFolderAsZip(inner, baseName(path.slice(0, -1)), fetchFile))
        }
      />
    </ToolCallBaseWrapper>
  );
}
