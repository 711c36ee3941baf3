import { app, BrowserWindow, nativeTheme, Notification } from 'electron';
import { appIdentity } from '#contract/app-identity.ts';
// Before every other file of ours: their flags and names come from it.
import { buildEnv, isDev, LOCALE } from './config/env.ts';
import { chooseDataFolder, chooseLogFolder } from './config/folders.ts';
import { cleanupDesktopSettings, initDesktopSettings } from './ipc/desktop-settings.ts';
import { setupAllIPC } from './ipc/setup-all.ts';
import { askAnonymouslyForPictures } from './modules/cors/anonymous-pictures.ts';
import { allowServiceAnswers } from './modules/cors/cors.ts';
import { setupDeepLink } from './modules/deeplink/deep-link.ts';
import { stopHeartbeat } from './modules/heartbeat/heartbeat.ts';
import { guardPermissions } from './modules/permissions/permissions.ts';
import { guardServedDownloads } from './modules/protocol/guard-served-downloads.ts';
import { registerProtocolScheme, setupProtocolHandler } from './modules/protocol/protocol.ts';
import { getDesktopConfig, getPageLanguage } from './modules/store/settings-store.ts';
import { describeStartProblems } from './modules/store/start-problems.ts';
import { guardEmbeddedPages } from './modules/tabs/embedded-pages.ts';
import { getTabController } from './modules/tabs/tab-controller.ts';
import { logger, startLogging } from './utils/logger.ts';
import { bringToFront } from './windows/bring-to-front.ts';
import { dropMiniChatWindow } from './windows/mini-chat.ts';
import { getMainWindow, windowManager } from './windows/window-manager.ts';

function prepare(): boolean {
  const { appName, appId } = appIdentity(buildEnv, LOCALE);
  app.setName(appName);
  app.setAppUserModelId(appId);
  chooseDataFolder(appName);
  startLogging(isDev ? undefined : chooseLogFolder(appName));
  const facts = [`App ID: ${appId}`, `buildEnv: ${buildEnv}`, `app userdata path: ${app.getPath('userData')}`];
  logger.info([`[Shell] App name: ${appName}`, ...facts].join(' \n '));
  registerProtocolScheme();
  // A page that the user only looks at can't take the keys away from the text that they write.
  app.commandLine.appendSwitch('enable-blink-features', 'BlockingFocusWithoutUserActivation');
  return setupDeepLink({
    getMainWindow,
    getWindowByType: (type) => windowManager.getWindowByType(type),
    switchToMainWindow: windowManager.switchToMainWindow,
    bringToFront,
    startPagesAnew: () => {
      getTabController().startPagesAnew();
      dropMiniChatWindow();
    },
  });
}

function openInitialWindow() {
  windowManager.createInitialWindow().catch((error: unknown) => logger.error({ msg: '[Shell] No window:', error }));
}

function start() {
  if (!isDev) setupProtocolHandler();
  allowServiceAnswers();
  askAnonymouslyForPictures();
  guardPermissions();
  guardEmbeddedPages();
  guardServedDownloads();
  setupAllIPC(getMainWindow);
  nativeTheme.themeSource = getDesktopConfig().theme ?? 'system';
  openInitialWindow();
  initDesktopSettings();
  app.on('activate', () => (BrowserWindow.getAllWindows().length > 0 ? bringToFront() : openInitialWindow()));
  const problems = describeStartProblems(getPageLanguage());
  if (problems) new Notification({ title: app.name, body: problems }).show();
}

// Without the lock another instance runs already, and this one ends.
if (prepare()) {
  void app.whenReady().then(start);
  app.on('window-all-closed', () => {
    if (process.platform !== 'darwin') app.quit();
  });
  app.on('will-quit', () => {
    logger.info('app will quit, stop heartbeat');
    stopHeartbeat();
    cleanupDesktopSettings();
  });
}
