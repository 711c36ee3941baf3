import type { BrowserWindow } from 'electron';
import { setupAuthIPC } from './auth.ts';
import { setupBashIPC } from './bash.ts';
import { setupAgentIPC } from './browser.ts';
import { setupDeployIPC } from './deploy.ts';
import { setupDesktopSettingsIPC } from './desktop-settings.ts';
import { setupDialogIPC } from './dialogs.ts';
import { setupFileIPC } from './file.ts';
import { setupLogViewerIPC } from './log-viewer.ts';
import { setupLoggerIPC } from './logger.ts';
import { setupMiniChatIPC } from './mini-chat.ts';
import { setupNotificationIPC } from './notification.ts';
import { setupProxyIPC } from './proxy.ts';
import { setupScreenshotIPC } from './screenshot.ts';
import { setupServedPageIPC } from './served-pages.ts';
import { setupStorageIPC } from './storage.ts';
import { setupSystemIPC } from './system.ts';
import { setupTabIPC } from './tabs.ts';
import { setupToolCallIPC } from './tool-calls.ts';
import { setupUpdaterIPC } from './updater.ts';
import { setupWebsiteIPC } from './website.ts';
import { setupWindowIPC } from './window.ts';

/** Answers every operation of the bridge. `getMainWindow` gives the current top-level window each time it is asked. */
export function setupAllIPC(getMainWindow: () => BrowserWindow | undefined) {
  setupWindowIPC(getMainWindow);
  setupStorageIPC();
  setupProxyIPC();
  setupSystemIPC(getMainWindow);
  setupLoggerIPC();
  setupTabIPC(getMainWindow);
  setupDesktopSettingsIPC();
  setupAuthIPC(getMainWindow);
  setupDialogIPC(getMainWindow);
  // The agent browser follows the tabs.
  setupAgentIPC();
  setupUpdaterIPC(getMainWindow);
  setupToolCallIPC();
  setupBashIPC();
  setupFileIPC();
  setupServedPageIPC();
  setupWebsiteIPC();
  setupDeployIPC();
  setupMiniChatIPC();
  setupScreenshotIPC();
  setupLogViewerIPC();
  setupNotificationIPC();
}
