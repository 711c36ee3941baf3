import { spawn, type ChildProcess } from 'node:child_process';
import { existsSync, mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { findChromium, HEADLESS, SWITCHES, WINDOWED } from './chromium.ts';
import { DevTools } from './devtools.ts';
import { until } from './until.ts';

export type LaunchOptions = {
  readonly profile: string;
  /** Of the loopback server. */
  readonly port: number;
  readonly isHeadless: boolean;
  readonly switches?: readonly string[];
};
type TargetInfo = { type: string; targetId: string; url: string; openerId?: string };
export type WindowBounds = { left?: number; top?: number; width?: number; height?: number };

/** The first one spares us Chromium's own title bar. The others are what the host page may lend to its views. */
const HOST_PERMISSIONS = [
  'windowManagement',
  'clipboardReadWrite',
  'clipboardSanitizedWrite',
  'geolocation',
  'audioCapture',
  'videoCapture',
];

/** One Chromium with all our windows in it. */
export class Browser {
  readonly devtools: DevTools;
  readonly #process: ChildProcess;
  /** Resolves with the signal that ended it, or its exit code. */
  readonly ended: Promise<string>;
  hostOrigin = '';
  readonly isHeadless: boolean;
  readonly #views = new Set<string>();

  constructor(options: LaunchOptions) {
    this.isHeadless = options.isHeadless;
    this.#process = launch(options);
    this.ended = new Promise((resolve) =>
      this.#process.once('exit', (code, signal) => resolve(signal ?? `code ${code}`)),
    );
    // However this process ends: a browser that has only lost its pipe can live on
    process.once('exit', () => this.#process.kill('SIGKILL'));
    const [, , , toBrowser, fromBrowser] = this.#process.stdio;
    this.devtools = new DevTools(toBrowser as Writable, fromBrowser as Readable);
  }

  /** Resolves when Chromium answers. */
  async start() {
    this.#process.on('error', () => {}); // then the pipe closes as well
    try {
      await this.devtools.send('Browser.getVersion');
    } catch (cause) {
      throw new Error('Chromium did not start. Is another program using its profile?', { cause });
    }
  }

  /** Opens a window with the host page. For the first moments after its start Chromium refuses, so ask again. */
  async openHostWindow(number: number, bounds: WindowBounds) {
    await this.devtools.send('Browser.grantPermissions', { origin: this.hostOrigin, permissions: HOST_PERMISSIONS });
    const window = { url: `${this.hostOrigin}/?${number}`, newWindow: true, ...bounds };
    const { targetId } = await until('window', () => this.devtools.send('Target.createTarget', window));
    return this.#attachHost(targetId);
  }

  /** Waits for a window that another host page opens, which names it by number. */
  async attachOpenedWindow(number: number) {
    const url = `${this.hostOrigin}/?${number}`;
    return this.#attachHost(await this.#findTarget('window', (target) => target.url === url));
  }

  async #attachHost(targetId: string) {
    const host = await this.devtools.attach(targetId);
    await until('<controlledframe>', () => host.evaluate(() => globalThis.host.isReady()));
    return host;
  }

  /** Waits for the view whose element was given this address: the protocol has no other link between the two. */
  async attachView(id: string) {
    return this.#attachView(({ url }) => url.endsWith(`#${id}`));
  }

  /** Waits for the view that a page has opened and that has just got its element. */
  async attachOpenedView(opener: string) {
    return this.#attachView(({ targetId, openerId }) => openerId === opener && !this.#views.has(targetId));
  }

  async #attachView(isWanted: (target: TargetInfo) => boolean) {
    const targetId = await this.#findTarget('view', (target) => {
      const isFound = target.type === 'webview' && isWanted(target);
      if (isFound) this.#views.add(target.targetId); // at once, as others may be looking for theirs
      return isFound;
    });
    return this.devtools.attach(targetId);
  }

  /** Chromium has events for this, but none when a page that is loaded already becomes a view. So look, don't wait. */
  #findTarget(what: string, isWanted: (target: TargetInfo) => boolean) {
    return until(what, async () => {
      const { targetInfos } = await this.devtools.send('Target.getTargets', { filter: [{}] });
      return (targetInfos as TargetInfo[]).find((one) => one.type !== 'tab' && isWanted(one))?.targetId;
    });
  }

  /** True when it ended by itself and so has written its profile. */
  async close() {
    if (this.#process.exitCode === null && this.#process.signalCode === null) {
      const timer = setTimeout(() => this.#process.kill('SIGKILL'), 5_000);
      this.devtools.send('Browser.close').catch(() => {});
      await this.ended;
      clearTimeout(timer);
    }
    return this.#process.signalCode === null;
  }
}

function launch({ profile, port, isHeadless, switches = [] }: LaunchOptions) {
  const hosts = ['host', 'app', '*.app', 'file'].map((name) => `MAP ${name}.localhost:80 127.0.0.1:${port}`);
  const args = [
    ...Object.values(SWITCHES),
    ...switches,
    ...(isHeadless ? HEADLESS : WINDOWED),
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    `--user-data-dir=${profile}`,
    `--host-resolver-rules=${hosts.join()}`,
  ];
  const env = { ...process.env, ...homeOfItsOwn(profile) };
  return spawn(findChromium(), args, { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'], env });
}

/** Programs that Chromium starts to write icons and menu entries for the host page. They keep a machine busy. */
const UNWANTED_PROGRAMS = ['xdg-icon-resource', 'xdg-desktop-menu', 'update-desktop-database'];

/** GTK's settings there also say that a window without title bar has no caption buttons. */
function homeOfItsOwn(profile: string) {
  const home = path.join(profile, 'home');
  const settings = path.join(home, '.config');
  mkdirSync(path.join(settings, 'gtk-3.0'), { recursive: true });
  writeFileSync(path.join(settings, 'gtk-3.0/settings.ini'), '[Settings]\ngtk-decoration-layout=:\n');
  const programs = path.join(home, 'bin');
  mkdirSync(programs, { recursive: true });
  for (const name of UNWANTED_PROGRAMS) {
    const file = path.join(programs, name);
    if (!existsSync(file)) symlinkSync('/bin/true', file);
  }
  const PATH = `${programs}${path.delimiter}${process.env['PATH']}`;
  const { XAUTHORITY = path.join(os.homedir(), '.Xauthority') } = process.env;
  return {
    PATH,
    HOME: home,
    XDG_CONFIG_HOME: settings,
    XDG_DATA_HOME: undefined,
    XDG_CACHE_HOME: undefined,
    XAUTHORITY,
  };
}
