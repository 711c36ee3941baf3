import { existsSync } from 'node:fs';
import { app, type BrowserWindow, nativeTheme, powerMonitor, shell, webContents } from 'electron';
import { type SystemTheme, systemBridge } from '#contract/bridge/system.ts';
import { isAppPage } from '#main/config/routes.ts';
import { isProgram } from '#main/modules/file/is-program.ts';
import { uploadLog } from '#main/modules/logs/upload-log.ts';
import { relaunch } from '#main/modules/startup/relaunch.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { findUpdater } from '#main/modules/updater/updater.ts';
import { repaintBackgrounds } from '#main/utils/background-color.ts';
import { failure } from '#main/utils/failure.ts';
import { getLogFilePath } from '#main/utils/logger.ts';
import { makeFolder } from '#main/utils/make-folder.ts';
import { send } from '#main/utils/send.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

const getSystemTheme = (): SystemTheme => (nativeTheme.shouldUseDarkColors ? 'dark' : 'light');

/** Opens a file or folder with the system's own program for it, which reports a failure as a text. */
async function openPath(path: string) {
  const problem = await shell.openPath(path);
  if (problem) throw new Error(problem);
}

export function setupSystemIPC(getMainWindow: () => BrowserWindow | undefined) {
  nativeTheme.on('updated', () => {
    repaintBackgrounds();
    const pages = [getMainWindow()?.webContents, ...getTabController().getPages()];
    for (const page of pages) send(page, systemBridge.onSystemThemeChanged, getSystemTheme());
  });

  powerMonitor.on('resume', () => {
    for (const page of webContents.getAllWebContents()) {
      if (isAppPage(page.getURL())) send(page, systemBridge.onWakeUp);
    }
  });

  handle(systemBridge, {
    getSystemTheme,
    getSystemLocale: () => app.getSystemLocale().replaceAll('_', '-'),
    openDir: async (_caller, dirPath) => {
      mustBe('text', { dirPath });
      // The agent may have made it, or fetched it: whether it runs is the user's own step.
      if (await isProgram(dirPath)) shell.showItemInFolder(dirPath);
      else await openPath(dirPath);
      return { success: true };
    },
    createDir: async (_caller, dirPath) => {
      mustBe('text', { dirPath });
      await makeFolder(dirPath);
      return { success: true };
    },
    openFileInFolder: (_caller, filePath) => {
      mustBe('text', { filePath });
      // The file manager says nothing about a file that is missing.
      if (!existsSync(filePath)) return failure(`File not found: ${filePath}`);
      shell.showItemInFolder(filePath);
      return { success: true };
    },
    openLogFile: async () => {
      const path = getLogFilePath();
      await openPath(path);
      return { success: true, path };
    },
    getLogFilePath,
    uploadLog,
    relaunch: async () => {
      if (!getTabController().mayClose()) return failure('The user stays');
      (await findUpdater())?.keepForLater();
      relaunch();
      return { success: true };
    },
  });
}
