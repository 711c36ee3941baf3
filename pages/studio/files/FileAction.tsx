import { t } from '#pages/base/translate.ts';
import { useWorkspacePackageDownload } from '#pages/chat/results/use-workspace-package-download.ts';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { showInFolder } from '#pages/core/files/open-local-file.ts';
import { FileFolderIcon } from '#pages/icons/file-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Download } from '../results/TaskFolderTree.tsx';

/** Leads to a file on this machine; one that lies with the service is fetched. */
export function FileAction({ file: { chatId, path, name, local } }: { readonly file: WorkspaceFile }) {
  const { startDownload, isDownloading } = useWorkspacePackageDownload(chatId);
  if (!local)
    return <Download isRunning={isDownloading(path)} onStart={() => void startDownload([path], name, false)} />;
  return (
    <IconButton tip={t('file_show_in_folder')} onClick={() => showInFolder(local.path)}>
      <FileFolderIcon />
    </IconButton>
  );
}
