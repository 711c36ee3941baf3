import { app, type BrowserWindow, dialog } from 'electron';
import type { AppUpdater } from 'electron-updater';
import type { Outcome } from '#contract/bridge/outcome.ts';
import {
  type DownloadProgress,
  type UpdateCheckAnswer,
  type UpdateMode,
  type UpdateRelease,
  updaterBridge,
  type UpdaterStatusEvent,
} from '#contract/bridge/updater.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { send } from '#main/utils/send.ts';
import type { UpdateTexts } from './update-texts.ts';

const MAX_RETRY_COUNT = 3;
const RETRY_DELAY = 2000;

/** The part of the auto-updater that the flow steers. */
export type UpdateEngine = Pick<
  AppUpdater,
  'autoDownload' | 'autoInstallOnAppQuit' | 'checkForUpdates' | 'downloadUpdate' | 'quitAndInstall'
>;

const megabytes = (bytes: number) => (bytes / 1048576).toFixed(1);

/** Decides what happens with an update, and what the user sees of it. */
export class UpdateFlow {
  readonly #engine: UpdateEngine;
  readonly #texts: UpdateTexts;
  readonly #getWindow: () => BrowserWindow | undefined;
  readonly #mayQuit: () => boolean;

  #currentUpdateMode: UpdateMode = 'silent';
  #isCheckingUpdate = false;
  /** The latest check is the one at start, or a retry of it: finding nothing is no news then. */
  #isSilentCheck = false;
  #isUserTriggeredCheck = false;
  #isDownloaded = false;
  #retryCount = 0;
  /** The engine tells a failure twice: as a notification and as the end of the call. */
  readonly #handledErrors = new WeakSet<Error>();

  constructor(
    engine: UpdateEngine,
    texts: UpdateTexts,
    getWindow: () => BrowserWindow | undefined,
    mayQuit: () => boolean,
  ) {
    this.#engine = engine;
    this.#texts = texts;
    this.#getWindow = getWindow;
    this.#mayQuit = mayQuit;
  }

  get mode() {
    return this.#currentUpdateMode;
  }

  get isUpdateDownloaded() {
    return this.#isDownloaded;
  }

  setUpdateMode(mode: UpdateMode): Outcome<{ mode: UpdateMode }> {
    if (mode !== 'silent' && mode !== 'default') {
      logger.error(`[Updater] 无效的更新模式: ${String(mode)}`);
      return failure('Invalid update mode');
    }
    this.#currentUpdateMode = mode;
    this.#engine.autoDownload = mode === 'silent';
    logger.info(`[Updater] 更新模式已设置为: ${mode}`);
    return { success: true, mode };
  }

  async checkAtStart() {
    if (this.#isCheckingUpdate) {
      logger.info('[Updater] 已有检查更新任务在进行中，跳过启动时自动检查');
      return;
    }
    logger.info('[Updater] 开始启动时自动检查更新');
    this.#isSilentCheck = true;
    await this.#checkAlone().catch((error: Error) => logger.error(`[Updater] 启动时检查更新失败: ${error.message}`));
  }

  async checkForPage(): Promise<UpdateCheckAnswer> {
    if (this.#isCheckingUpdate) {
      logger.info('[Updater] 已有检查更新任务在进行中，跳过本次检查');
      return { success: true, skipped: true, message: 'Update check already in progress' };
    }
    logger.info('[Updater] 开始检查更新');
    this.#isSilentCheck = false;
    try {
      const result = await this.#checkAlone();
      const cancellationToken = Boolean(result?.cancellationToken);
      return { success: true, cancellationToken, ...(result && { updateInfo: { ...result.updateInfo } }) };
    } catch (error) {
      logger.error(`[Updater] 检查更新失败: ${(error as Error).message}`);
      return failure(error);
    }
  }

  async downloadForPage(): Promise<Outcome<{ downloadPath: string[] }>> {
    logger.info('[Updater] 开始下载更新');
    try {
      return { success: true, downloadPath: await this.#engine.downloadUpdate() };
    } catch (error) {
      logger.error(`[Updater] 下载更新失败: ${(error as Error).message}`);
      return failure(error);
    }
  }

  /** Shows the installer's progress and starts the application again afterwards. */
  install() {
    // The installer starts first, and would end the application while it still asks.
    if (!this.#mayQuit()) return;
    logger.info('[Updater] 退出并安装更新');
    this.#engine.quitAndInstall(false, true);
  }

  /**
   * For an application that starts again: on Windows the installer of a downloaded update would end the new process, and
   * bring none back. The next quit installs it.
   */
  keepForLater() {
    this.#engine.autoInstallOnAppQuit = false;
  }

  /** The check that the user starts from the menu: its outcome is shown in every mode. */
  async checkForUser() {
    this.#isUserTriggeredCheck = true;
    logger.info('[Updater] 用户主动触发检查: true');
    this.#isSilentCheck = false;
    await this.#check().catch(this.onError);
  }

  async #checkAlone() {
    this.#isCheckingUpdate = true;
    try {
      return await this.#check();
    } finally {
      this.#isCheckingUpdate = false;
    }
  }

  async #check() {
    const result = await this.#engine.checkForUpdates();
    result?.downloadPromise?.catch(this.onError);
    return result;
  }

  get #asksUser() {
    return this.#isUserTriggeredCheck || this.#currentUpdateMode === 'default';
  }

  #report(status: UpdaterStatusEvent) {
    send(this.#getWindow()?.webContents, updaterBridge.onStatusChange, status);
  }

  /** Answers whether the first button was chosen; without a window nobody is asked. */
  async #show(kind: 'available' | 'none' | 'ready' | 'error', detail: string): Promise<boolean | undefined> {
    const window = this.#getWindow();
    if (!window) return undefined;
    const { title, message, buttons } = this.#texts[kind];
    const type = kind === 'error' ? 'error' : 'info';
    const options = {
      type,
      title,
      message: message(detail),
      buttons,
      defaultId: 0,
      cancelId: buttons.length - 1,
    } as const;
    return (await dialog.showMessageBox(window, options)).response === 0;
  }

  #download() {
    this.#engine.downloadUpdate().catch(this.onError);
  }

  onChecking = () => {
    logger.info('[Updater] 正在检查更新...');
    this.#report({ status: 'checking' });
  };

  onAvailable = async (info: UpdateRelease) => {
    logger.info(`[Updater] 发现新版本: ${info.version}`);
    this.#report({ status: 'available', info });
    if (!this.#asksUser) {
      logger.info('[Updater] 静默模式（启动时自动检查），自动开始下载更新');
      if (!this.#engine.autoDownload) this.#download();
      return;
    }
    const wantsDownload = await this.#show('available', info.version);
    if (wantsDownload === undefined) return;
    logger.info(wantsDownload ? '[Updater] 用户选择下载更新' : '[Updater] 用户选择稍后更新');
    // In silent mode the download has begun already, and may even be done.
    if (!wantsDownload || this.#engine.autoDownload) return;
    this.#getWindow()?.setProgressBar(0.01);
    this.#download();
  };

  onNotAvailable = async (info: UpdateRelease) => {
    logger.info(`[Updater] 当前已是最新版本: ${app.getVersion()}`);
    this.#report({ status: 'not-available', info });
    if (this.#isSilentCheck) logger.info('[Updater] 静默检查模式，不显示弹窗');
    else await this.#show('none', app.getVersion());
  };

  onProgress = ({ percent, transferred, total, bytesPerSecond }: DownloadProgress) => {
    const sizes = `${megabytes(transferred)}/${megabytes(total)} MB, ${megabytes(bytesPerSecond)} MB/s`;
    logger.info(`[Updater] 下载进度: ${percent.toFixed(1)}% (${sizes})`);
    this.#report({ status: 'downloading', progress: { percent, transferred, total, bytesPerSecond } });
    if (this.#asksUser) this.#getWindow()?.setProgressBar(percent / 100);
  };

  onDownloaded = async (info: UpdateRelease) => {
    logger.info(`[Updater] 更新下载完成: ${info.version}`);
    this.#report({ status: 'downloaded', info });
    this.#isDownloaded = true;
    if (!this.#asksUser) {
      logger.info('[Updater] 静默模式（启动时自动检查），更新已下载完成，将在用户退出应用时自动安装');
      return;
    }
    this.#getWindow()?.setProgressBar(-1);
    const wantsInstall = await this.#show('ready', info.version);
    if (wantsInstall === undefined) return;
    this.#isUserTriggeredCheck = false;
    logger.info(wantsInstall ? '[Updater] 用户选择立即安装' : '[Updater] 用户选择稍后安装，将在下次启动时自动安装');
    if (wantsInstall) this.install();
  };

  /** Tries again after failures of the connection's protocol, which pass; reports all others. */
  onError = async (error: Error) => {
    if (this.#handledErrors.has(error)) return;
    this.#handledErrors.add(error);
    logger.error(`[Updater] 更新错误: ${error.message}`);
    const isConnectionError = /ERR_HTTP2|PROTOCOL_ERROR/.test(error.message);
    if (!isConnectionError || this.#retryCount >= MAX_RETRY_COUNT) {
      await this.#reportError(isConnectionError ? this.#texts.connectionError : error.message, error.message);
      return;
    }
    this.#retryCount += 1;
    logger.info(`[Updater] 检测到 HTTP/2 错误，正在重试... (${this.#retryCount}/${MAX_RETRY_COUNT})`);
    await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY * this.#retryCount));
    try {
      await this.#check();
    } catch (failure) {
      logger.error(`[Updater] 重试失败: ${String(failure)}`);
      await this.onError(failure as Error);
    }
  };

  async #reportError(shownReason: string, message: string) {
    this.#retryCount = 0;
    this.#report({ status: 'error', error: message });
    const asksUser = this.#asksUser;
    this.#isUserTriggeredCheck = false;
    if (!asksUser) {
      logger.info('[Updater] 静默模式（启动时自动检查），更新错误不显示弹窗');
      return;
    }
    this.#getWindow()?.setProgressBar(-1);
    await this.#show('error', shownReason);
  }
}
