import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as sleep } from 'node:timers/promises';
import { _electron, type ElectronApplication, type Page, test as base } from '@playwright/test';
import type { DesktopConfig } from '#contract/records/settings.ts';
import type { PageRoute } from '#contract/routes.ts';
import type {} from '#runtime/testing.ts';
import { prepareDataFolder } from '#scripts/data-folder.ts';
import { findProgram, type Program, standIn } from '#scripts/electron-program.ts';
import { type Service, startService } from '#service/start-service.ts';
import { LONG_PATIENCE, PATIENCE } from './patience.ts';

export { expect } from '@playwright/test';

const hasStandIn = process.platform === 'linux';

/** Linux tests on the stand-in, which needs no display and tells what the system was asked for. */
const findTestProgram = (): Program | Promise<Program> => (hasStandIn ? standIn() : findProgram());

/** For tests that look at what only the stand-in tells. */
export const skipWithoutStandIn = (): void =>
  base.skip(!hasStandIn, "Electron's own program doesn't tell what the system was asked for.");

/** The whole application as a user starts it, with a service, a data folder and a home folder of its own. */
export class Application {
  readonly folder = mkdtempSync(join(tmpdir(), 'orbisk-'));
  readonly home = join(this.folder, 'home');
  readonly dataDir = join(this.folder, 'data');
  readonly service: Service;
  electron!: ElectronApplication;
  /** Playwright forgets it when it has ended. */
  #process!: ChildProcess;

  constructor(service: Service) {
    this.service = service;
    mkdirSync(this.home);
  }

  static async create(): Promise<Application> {
    const openLink = (link: string) => void application.startAgain(link);
    // How long a tool may take here is the machine's matter; the test says how long it waits for what comes of it.
    const application: Application = new Application(await startService({ openLink, pace: { toolLimit: 180_000 } }));
    return application;
  }

  get environment(): Record<string, string> {
    return {
      ...(process.env as Record<string, string>),
      ...this.service.environment,
      HOME: this.home,
      APP_DATA_DIR: this.dataDir,
      APP_SERVICE_ORIGIN: this.service.origin,
      RUNTIME_HEADLESS: '1',
      // As most people have one.
      RUNTIME_KEYRING: '1',
      // Where the runtime would put it, too; told so early it needn't wait for the application's code.
      RUNTIME_PROFILE: join(this.dataDir, 'chromium'),
    };
  }

  /** Settings as somebody left them who has seen the slides and signed in. */
  signIn(config: Partial<DesktopConfig> = {}): void {
    const tokens = this.service.signIn();
    const localStorageConfig = { isOnboardingCompleted: true, showWebChatHistoryTips: false };
    prepareDataFolder(this.dataDir, this.home, config, { tokens, localStorageConfig });
  }

  async start(machine: Readonly<Record<string, string>> = {}): Promise<void> {
    prepareDataFolder(this.dataDir, this.home);
    const { command, env } = await findTestProgram();
    this.electron = await _electron.launch({
      executablePath: command,
      args: ['.'],
      env: { ...this.environment, ...env, ...machine },
      timeout: 120_000,
    });
    this.electron.context().setDefaultTimeout(PATIENCE);
    this.#process = this.electron.process();
    const { stdout, stderr } = this.#process;
    for (const input of [stdout!, stderr!]) createInterface({ input }).on('line', sayIfTestFails);
  }

  /** A second start, which hands its arguments to the first: how links arrive. */
  async startAgain(...args: string[]): Promise<void> {
    const { command, env } = await findTestProgram();
    spawn(command, ['.', ...args], { env: { ...this.environment, ...env }, stdio: 'ignore' });
  }

  /** The page at this route, as soon as it is there. */
  page(route: PageRoute): Promise<Page> {
    return this.#find(`shows ${route}`, (page) => routeOf(page) === route);
  }

  /** The tab that this opens. The quick-input window comes up by itself, some time after the main one. */
  async tabOpenedBy(act: () => Promise<unknown>): Promise<Page> {
    const known = new Set(this.electron.windows());
    await act();
    return this.#find('is new', (page) => !known.has(page) && ['/', '/chat'].includes(routeOf(page)));
  }

  /** The next window that opens. Without its patience Playwright would give up after half a minute. */
  nextWindow(): Promise<Page> {
    return this.electron.waitForEvent('window', { timeout: PATIENCE });
  }

  async #find(what: string, isWanted: (page: Page) => boolean): Promise<Page> {
    const deadline = Date.now() + LONG_PATIENCE;
    while (Date.now() < deadline) {
      const page = this.electron.windows().find(isWanted);
      if (page) return page;
      await sleep(20);
    }
    const { exitCode, signalCode } = this.#process;
    const end = exitCode ?? signalCode;
    if (end !== null) throw new Error(`No page ${what}: the application has ended (${end})`);
    const open = this.electron.windows().map((window) => window.url() || 'one without an address');
    throw new Error(`No page ${what}, only ${open.join(', ') || 'no window at all'}`);
  }

  /** The window of the main process with all its views, as a person sees it: a PNG file. */
  async picture(index = 0): Promise<Buffer> {
    const base64 = await this.electron.evaluate(({ BrowserWindow }, at) => {
      const window = BrowserWindow.getAllWindows()[at];
      if (!window) throw new Error(`There is no window ${at}`);
      return standin.testing.captureWindow(window);
    }, index);
    return Buffer.from(base64, 'base64');
  }

  async close(): Promise<void> {
    await this.electron?.close();
    await this.service.close();
    rmSync(this.folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
  }
}

/** Requests fill most of its lines, each with all that was sent. */
const sayIfTestFails = (line: string) => console.log(line.slice(0, 200));

const routeOf = (page: Page): string => {
  const { pathname } = new URL(page.url(), 'app://./');
  return pathname.length > 1 ? pathname.replace(/\/$/, '') : pathname;
};

/** `application.start()` opens it signed out; call `application.signIn()` before to find the main window. */
export const test = base.extend<{ application: Application }>({
  application: async ({}, use) => {
    const application = await Application.create();
    await use(application);
    await application.close();
  },
});
