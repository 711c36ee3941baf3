import { logViewerBridge } from '#contract/bridge/log-viewer.ts';
import { isStaging, isTest } from '#main/config/env.ts';
import { getLogContent, getLogFiles } from '#main/modules/logs/log-files.ts';
import { getLogFolder } from '#main/modules/logs/log-folder.ts';
import { createLogViewerWindow } from '#main/windows/log-viewer.ts';
import { handle } from './handle.ts';

/** Released builds show no logs. */
export function setupLogViewerIPC() {
  if (!isTest && !isStaging) return;
  handle(logViewerBridge, {
    open: async () => {
      await createLogViewerWindow();
      return { success: true };
    },
    getFiles: () => getLogFiles(getLogFolder()),
    getContent: (_caller, filePath, maxLines) => getLogContent(getLogFolder(), filePath, maxLines),
  });
  console.log('[LogViewer] IPC handlers registered');
}
