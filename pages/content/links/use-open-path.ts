import { StorageType } from '#contract/records/chat.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { storedFileUrl, workspacePath } from '#pages/chat/results/stored-file-url.ts';
import { showInFolder } from '#pages/core/files/open-local-file.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { useChatSurroundings } from '../chat-surroundings.ts';

/** Shows a file that a message names: in its folder, or in the panel when the service has it. */
export function useOpenPath(): (path: string) => void {
  const { chatId, livesWithService, hasPanel } = useChatSurroundings();
  return (path) => {
    if (!livesWithService || !chatId) showInFolder(path);
    else if (hasPanel) openStoredFile(chatId, workspacePath(path));
    else void downloadTaskFile(storedFileUrl(chatId, path), baseName(path));
  };
}

function openStoredFile(chatId: number, filePath: string): void {
  const { dispatch } = appStore;
  // Beside a site that is being changed there is no room for files.
  dispatch(editModeActions.setWebEditModeOpen(false));
  const hasFiles = appStore.getState().history.chatHistoryMap[chatId]?.storage_type === StorageType.Nas;
  const file = { file_name: baseName(filePath), file_url: storedFileUrl(chatId, filePath, { isAbsolute: true }) };
  dispatch(hasFiles ? studioActions.openWorkspaceFile({ chatId, filePath }) : studioActions.setPreviewFile(file));
}
