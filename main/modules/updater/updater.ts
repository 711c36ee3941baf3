import { app, type BrowserWindow } from 'electron';
import { buildEnv, isDev, isProd, isStaging, isTest } from '#main/config/env.ts';
import { serviceOrigin, serviceSettings } from '#main/config/service.ts';
import { writeAppImageEntry } from '#main/modules/deeplink/appimage-entry.ts';
import { setStartAtLogin, startsAtLogin } from '#main/modules/startup/start-at-login.ts';
import { getPageLanguage } from '#main/modules/store/settings-store.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { logger } from '#main/utils/logger.ts';
import { UpdateFlow } from './update-flow.ts';
import { getUpdateTexts } from './update-texts.ts';

const STARTUP_CHECK_DELAY = 5000;

type GetWindow = () => BrowserWindow | undefined;

/** The new version has its number in its name: the desktop would go on starting the old file, which is gone. */
function followAppImage(file: string) {
  process.env.APPIMAGE = file;
  writeAppImageEntry();
  if (startsAtLogin()) setStartAtLogin(true);
}

async function loadUpdater(getWindow: GetWindow, language: string): Promise<UpdateFlow> {
  const { autoUpdater } = await import('electron-updater');
  const flow = new UpdateFlow(autoUpdater, getUpdateTexts(language), getWindow, () => getTabController().mayClose());
  const folder = isProd ? 'prod' : isStaging ? 'staging' : 'test';
  const url = `${serviceSettings.updateFeedOrigin}/public/orbisk-agent-${folder}/release`;
  const channel = isTest ? 'test' : isStaging ? 'staging' : undefined;

  autoUpdater.logger = logger;
  logger.info(`[Updater] 当前环境: isProd=${isProd}, isStaging=${isStaging}, isTest=${isTest}, isDev=${isDev}`);
  logger.info(`[Updater] APP_BUILD_ENV: ${buildEnv}`);
  logger.info(`[Updater] 当前更新模式: ${flow.mode}`);
  // Some delivery networks fail requests for several ranges.
  autoUpdater.setFeedURL({ provider: 'generic', url, useMultipleRangeRequest: false });
  logger.info(`[Updater] 更新服务器: ${url}`);
  if (channel) autoUpdater.channel = channel;
  logger.info(`[Updater] 更新通道: ${channel ?? 'latest'}`);
  autoUpdater.autoDownload = flow.mode === 'silent';
  autoUpdater.autoInstallOnAppQuit = true;
  // After the channel, which would allow it.
  autoUpdater.allowDowngrade = false;
  autoUpdater.allowPrerelease = isTest || isStaging;
  // A run from a checkout has updates only from a service on this machine.
  autoUpdater.forceDevUpdateConfig = !app.isPackaged && serviceOrigin !== undefined;
  logger.info('[Updater] autoUpdater 配置完成');

  autoUpdater.on('checking-for-update', flow.onChecking);
  autoUpdater.on('update-available', (info) => void flow.onAvailable({ ...info }));
  autoUpdater.on('update-not-available', (info) => void flow.onNotAvailable({ ...info }));
  autoUpdater.on('download-progress', flow.onProgress);
  autoUpdater.on('update-downloaded', (info) => void flow.onDownloaded({ ...info }));
  autoUpdater.on('error', (error) => void flow.onError(error));
  autoUpdater.on('appimage-filename-updated', followAppImage);
  return flow;
}

let load: (() => Promise<UpdateFlow>) | undefined;
let loading: Promise<UpdateFlow> | undefined;

/** The updater, loaded when it is first needed. */
export function getUpdater(): Promise<UpdateFlow> {
  if (!load) throw new Error('This build has no updates');
  return (loading ??= load());
}

/** The updater, if anybody has needed it yet and it could be loaded. */
export const findUpdater = () => loading?.catch(() => undefined);

/** Looks for an update once the application has come up. Dialogs keep the language of the start. */
export function startUpdater(getWindow: GetWindow) {
  const language = getPageLanguage();
  load = () => loadUpdater(getWindow, language);
  logger.info('[Updater] 将在 5 秒后自动检查更新');
  setTimeout(() => void getUpdater().then((updater) => updater.checkAtStart()), STARTUP_CHECK_DELAY);
}

/** The menu's command. */
export async function checkForUpdatesByUser() {
  await (await getUpdater()).checkForUser();
}
