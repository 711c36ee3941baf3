import { spawn } from 'node:child_process';
import { EventEmitter } from 'node:events';
import { mkdirSync } from 'node:fs';
import { engine } from '../browser/engine.ts';
import { sessions } from '../contents/web-session.ts';
import type { Part } from '../part.ts';
import { BaseWindow, windowEvents } from '../windows/base-window.ts';
import { CommandLine } from './command-line.ts';
import { InstanceLock } from './instance-lock.ts';
import { readPackageFacts } from './package-facts.ts';
import { Paths } from './paths.ts';
import { application } from './start-arguments.ts';

export class App extends EventEmitter implements Part<Electron.App> {
  readonly commandLine = new CommandLine();
  readonly isPackaged = false;
  readonly #package = readPackageFacts(application);
  readonly #paths = new Paths(() => this.getName());
  #name = this.#package.productName;
  #version = this.#package.version;
  #userAgent: string | undefined;
  #lock: InstanceLock | undefined;
  #isReady = false;
  #setReady!: () => void;
  readonly #ready = new Promise<void>((resolve) => (this.#setReady = resolve));
  #isQuitting = false;
  #restart: Electron.RelaunchOptions | undefined;
  /** Only some desktops show it; the application can ask for it again. */
  badgeCount = 0;

  constructor() {
    super();
    const userData = this.commandLine.getSwitchValue('user-data-dir');
    if (userData) this.#paths.set('userData', userData);
    sessions.getDefaultUserAgent = () => this.userAgentFallback;
    windowEvents.on('all-closed', () => {
      if (!this.#isQuitting && !this.emit('window-all-closed')) this.quit();
    });
  }

  get name() {
    return this.#name;
  }
  set name(name) {
    this.#name = name;
  }
  getName() {
    return this.#name;
  }
  setName(name: string) {
    this.#name = name;
  }
  getVersion() {
    return this.#version;
  }
  getAppPath() {
    return this.#package.folder;
  }
  getPath(name: Parameters<Electron.App['getPath']>[0]) {
    return this.#paths.get(name);
  }
  setPath(name: string, folder: string) {
    this.#paths.set(name, folder);
  }
  setAppLogsPath(folder = this.getPath('logs')) {
    mkdirSync(folder, { recursive: true });
    this.setPath('logs', folder);
  }

  whenReady() {
    return this.#ready;
  }
  isReady() {
    return this.#isReady;
  }
  /** Called once the application's own code has run and Chromium has been started. */
  becomeReady() {
    this.#isReady = true;
    this.emit('will-finish-launching');
    this.emit('ready', {}, {});
    this.#setReady();
  }

  /** Chromium's own, with the names of application and Electron in it. */
  get userAgentFallback() {
    const name = this.#name.replace(/\s/g, '');
    const products = `${name}/${this.#version} Chrome/${process.versions.chrome} Electron/${process.versions.electron}`;
    const engineName = 'AppleWebKit/537.36 (KHTML, like Gecko)';
    return this.#userAgent ?? `Mozilla/5.0 (X11; Linux x86_64) ${engineName} ${products} Safari/537.36`;
  }
  set userAgentFallback(userAgent) {
    this.#userAgent = userAgent;
  }

  quit() {
    this.#tryToQuit().catch((error: unknown) => console.error('[application]', error));
  }
  async #tryToQuit() {
    if (this.#isQuitting) return;
    let isPrevented = false;
    const event = { preventDefault: () => void (isPrevented = true) };
    this.emit('before-quit', event);
    if (isPrevented) return;
    this.#isQuitting = true;
    await Promise.all([...BaseWindow.all.values()].map((window) => window.tryToClose()));
    if (!BaseWindow.all.size) this.emit('will-quit', event);
    if (BaseWindow.all.size || isPrevented) this.#isQuitting = false;
    else this.exit();
  }

  exit(code = 0) {
    this.#isQuitting = true;
    for (const window of BaseWindow.all.values()) window.destroy();
    this.emit('quit', {}, code);
    process.on('unhandledRejection', () => {}); // what is still under way fails now
    this.#lock?.release();
    // Chromium writes its storage when it ends by itself, and a successor needs its profile
    void engine.close().then(() => {
      if (this.#restart) start(this.#restart);
      process.exit(code);
    });
  }

  /** It crashed, or someone ended it: without it there is no window left. */
  chromiumEnded(how: string) {
    if (this.#isQuitting) return;
    console.error(`Chromium has ended: ${how}`);
    process.exit(1);
  }

  relaunch(options: Electron.RelaunchOptions = {}) {
    this.#restart = options;
  }

  requestSingleInstanceLock(additionalData: unknown = {}) {
    this.#lock ??= new InstanceLock(this.getPath('userData'));
    const isOurs = this.#lock.take(({ argv, workingDirectory, additionalData: data }) => {
      this.emit('second-instance', {}, argv, workingDirectory, data);
    });
    if (!isOurs) this.#lock.tellHolder({ argv: process.argv, workingDirectory: process.cwd(), additionalData });
    return isOurs;
  }
  hasSingleInstanceLock() {
    return this.#lock?.isHeld ?? false;
  }
  releaseSingleInstanceLock() {
    this.#lock?.release();
  }

  focus() {
    const [first] = BaseWindow.all.values();
    first?.focus();
  }

  getLocale() {
    return locales()[0]!;
  }
  getSystemLocale() {
    return locales()[0]!;
  }
  getPreferredSystemLanguages() {
    return locales();
  }
  getLocaleCountryCode() {
    return new Intl.Locale(this.getLocale()).region ?? '';
  }

  // Electron does nothing about these on Linux, and links come only to programs that are installed
  getLoginItemSettings() {
    const status: Electron.LoginItemSettings['status'] = 'not-registered';
    const unused = { openAsHidden: false, wasOpenedAtLogin: false, wasOpenedAsHidden: false, restoreState: false };
    return { openAtLogin: false, status, ...unused, executableWillLaunchAtLogin: false, launchItems: [] };
  }
  setLoginItemSettings() {}
  isDefaultProtocolClient() {
    return false;
  }
  setAsDefaultProtocolClient() {
    return false;
  }
  removeAsDefaultProtocolClient() {
    return false;
  }

  // Linux has nothing for these
  setAppUserModelId() {}
  setBadgeCount(count = 0) {
    this.badgeCount = count;
    return false;
  }
  getBadgeCount() {
    return this.badgeCount;
  }
  setAboutPanelOptions() {}
  showAboutPanel() {}
  disableHardwareAcceleration() {}
  addRecentDocument() {}
  clearRecentDocuments() {}
  isAccessibilitySupportEnabled() {
    return false;
  }
  setAccessibilitySupportEnabled() {}
  enableSandbox() {}
  getAppMetrics() {
    return [];
  }
}
export const app = new App();

/** The same command again, as a process of its own. */
function start({ execPath = process.env['ELECTRON_LAUNCHER'] ?? process.execPath, args }: Electron.RelaunchOptions) {
  spawn(execPath, args ?? process.argv.slice(1), { detached: true, stdio: 'inherit' }).unref();
}

function locales() {
  const { LANGUAGE = '', LC_ALL = '', LC_MESSAGES = '', LANG = '' } = process.env;
  const names = [...LANGUAGE.split(':'), LC_ALL || LC_MESSAGES || LANG];
  const known = names
    .map((name) => name.replace(/[.@].*/, '').replace('_', '-'))
    .filter((name) => /^[a-z]{2,3}\b/i.test(name));
  return known.length ? [...new Set(known)] : ['en-US'];
}
