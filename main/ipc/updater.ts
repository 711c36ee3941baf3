import { app, type BrowserWindow } from 'electron';
import { updaterBridge, updaterModeBridge } from '#contract/bridge/updater.ts';
import { isDev } from '#main/config/env.ts';
import { getUpdater, startUpdater } from '#main/modules/updater/updater.ts';
import { logger } from '#main/utils/logger.ts';
import { handle } from './handle.ts';

export function setupUpdaterIPC(getMainWindow: () => BrowserWindow | undefined) {
  if (isDev) {
    logger.info('[Updater] 开发环境，跳过自动更新初始化');
    return;
  }
  handle(updaterBridge, {
    checkForUpdates: async () => (await getUpdater()).checkForPage(),
    downloadUpdate: async () => (await getUpdater()).downloadForPage(),
    quitAndInstall: async () => (await getUpdater()).install(),
    getVersion: () => app.getVersion(),
  });
  handle(updaterModeBridge, {
    getUpdateMode: async () => (await getUpdater()).mode,
    setUpdateMode: async (_caller, mode) => (await getUpdater()).setUpdateMode(mode),
    isUpdateDownloaded: async () => (await getUpdater()).isUpdateDownloaded,
  });
  startUpdater(getMainWindow);
}
