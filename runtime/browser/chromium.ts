import { accessSync, constants, statSync } from 'node:fs';
import path from 'node:path';

/** All that we ask of Chromium. These are developer features: look here first when a new version breaks something. */
export const SWITCHES = {
  /** The host page of our windows, `<controlledframe>` in it, and windows without Chromium's title bar. */
  features: '--enable-features=IsolatedWebApps,IsolatedWebAppDevMode,UnframedIwa,NetworkServiceInProcess2',
  /**
   * With requests paused by us, a preflighted request that is redirected would be aborted by the first one. As in
   * Electron, going back loads a page anew. The last two would start processes that nobody needs.
   */
  withoutFeatures:
    '--disable-features=AvoidCorsURLLoaderRestartOnRedirect,BackForwardCache,MediaRouter,OptimizationHints,' +
    'PreloadTopChromeWebUI,SpareRendererForSitePerProcess',
  /** Sites that ask `navigator.webdriver` get the answer that Electron gives. */
  noAutomationMark: '--disable-blink-features=AutomationControlled',
  /** A frame that focuses itself takes no keys from somebody who types elsewhere. */
  noStolenFocus: '--enable-blink-features=BlockingFocusWithoutUserActivation',
  /** No open port, and the browser ends by itself when this process is killed. */
  pipe: '--remote-debugging-pipe',
  noWindow: '--no-startup-window',
  noFirstRun: '--no-first-run',
  noDefaultBrowserCheck: '--no-default-browser-check',
  noGpu: '--disable-gpu',
  noQuic: '--disable-quic',
  noSync: '--disable-sync',
  noBackgroundNetworking: '--disable-background-networking',
  noComponentUpdate: '--disable-component-update',
  /** What a browser does for its user at every start: more work than all of ours. */
  noFieldTrials: '--disable-field-trial-config',
  noCrashReports: '--disable-breakpad',
  noMetrics: '--metrics-recording-only',
  noDefaultApps: '--disable-default-apps',
  noBackgroundExtensions: '--disable-component-extensions-with-background-pages',
  noSearchEngineChoice: '--disable-search-engine-choice-screen',
  /** A busy machine is no reason to give a page up. */
  noHangMonitor: '--disable-hang-monitor',
  /** Containers often have little room there. */
  noSharedMemoryFolder: '--disable-dev-shm-usage',
  /** Covered views and windows in the background keep their pace, as a shell's pages must. */
  noOcclusion: '--disable-backgrounding-occluded-windows',
  noRendererBackgrounding: '--disable-renderer-backgrounding',
  /** Otherwise it may ask a keyring daemon for a password. */
  basicPasswords: '--password-store=basic',
} as const;
export const INSTALL_HOST_PAGE = '--install-isolated-web-app-from-url=http://host.localhost/';
export const HEADLESS = ['--headless=new', '--screen-info={1600x1000}'];
/** Ours are X11 windows on a Wayland desktop too, because only there they can be arranged from outside. */
export const WINDOWED = ['--ozone-platform=x11'];

export class MissingChromium extends Error {
  override name = 'MissingChromium';
}

/** Debian's program itself. The one on PATH is a script, which takes as long to start as Chromium does. */
const PROGRAMS = ['/usr/lib/chromium/chromium', 'chromium', 'chromium-browser'];

/** The program in `CHROMIUM`, or the first one that there is. */
export function findChromium() {
  const names = process.env['CHROMIUM'] ? [process.env['CHROMIUM']] : PROGRAMS;
  const folders = (process.env['PATH'] ?? '').split(path.delimiter);
  const found = names.flatMap((name) => folders.map((folder) => path.resolve(folder, name))).find(isProgram);
  if (!found)
    throw new MissingChromium('Chromium was not found: apt-get install chromium, or set CHROMIUM to its path');
  return found;
}

function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK);
    return statSync(file).isFile();
  } catch {
    return false;
  }
}
