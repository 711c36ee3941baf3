import { t } from '#pages/base/translate.ts';
import { useWorkspacePackageDownload } from '#pages/chat/results/use-workspace-package-download.ts';
import { storageApi } from '#pages/core/api/storage.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { FileDownloadIcon } from '#pages/icons/file-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import styles from './ExpertPreviewPane.module.css';

/** Every file that the trial has brought, in one package. */
export function DownloadTrialFiles() {
  const chatId = useAppSelector(({ expert }) => expert.previewChatId) ?? 0;
  const { downloadAllFiles, isDownloadingAll, getAllFilesDownloadState } = useWorkspacePackageDownload(chatId);
  const isDownloading = isDownloadingAll();
  const hasFailed = Boolean(getAllFilesDownloadState()?.error);
  const stored = useLoaded(
    async (quietly) => (chatId ? storageApi.listStorageFiles({ chat_id: chatId, path: '' }, quietly) : undefined),
    [chatId],
  );
  const hasNone = stored.state === 'ready' && !stored.data?.files?.length;
  if (stored.state === 'loading' || hasNone) return null;
  return (
    <button
      type="button"
      className={styles.download}
      disabled={isDownloading}
      onClick={() => void downloadAllFiles('preview_files.zip')}
    >
      <FileDownloadIcon />
      <span aria-live="polite">
        {t(isDownloading ? 'downloading' : hasFailed ? 'download_failed' : 'download_all_files')}
      </span>
      <ChevronRightIcon />
    </button>
  );
}
