import { spawn } from 'node:child_process';
import { existsSync, globSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { findChromium } from '../runtime/browser/chromium.ts';

const PACKAGE = resolve('node_modules/electron');
const NO_DOWNLOAD = resolve('node_modules/.cache/electron-not-served');
const PATIENCE = 5000;

export interface Program {
  readonly name: string;
  readonly command: string;
  readonly env: Readonly<Record<string, string>>;
}

/** Chromium behind Electron's interface takes the place of Electron's program. */
export function standIn(): Program {
  findChromium(); // without it this says so now, not after a build
  return {
    name: "Chromium in Electron's place",
    command: resolve('runtime/launcher/electron'),
    env: { ELECTRON_OVERRIDE_DIST_PATH: resolve('runtime/launcher') },
  };
}

function installedProgram(): Program | undefined {
  const pathFile = join(PACKAGE, 'path.txt');
  if (!existsSync(pathFile)) return undefined;
  const command = join(PACKAGE, 'dist', readFileSync(pathFile, 'utf8').trim());
  return existsSync(command) ? { name: 'Electron', command, env: {} } : undefined;
}

/** Files may come and go while they are counted. */
const bytesIn = (folder: string): number =>
  globSync(join(folder, '**')).reduce((sum, file) => sum + (statSync(file, { throwIfNoEntry: false })?.size ?? 0), 0);

/** Runs the package's own download. On Linux it is given up when nothing arrives; the package itself would wait for ever. */
async function download(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'electron-'));
  const child = spawn(process.execPath, [join(PACKAGE, 'install.js')], {
    stdio: process.platform === 'linux' ? 'ignore' : 'inherit',
    env: { ...process.env, TMPDIR: folder, TEMP: folder, TMP: folder },
  });
  const ended = new Promise((done) => child.once('exit', done));
  if (process.platform === 'linux') {
    let arrived = 0;
    const watch = setInterval(() => {
      const now = bytesIn(folder) + bytesIn(join(PACKAGE, 'dist')); // it is downloaded there, and unpacked here
      if (now === arrived) child.kill('SIGKILL');
      arrived = now;
    }, PATIENCE);
    await ended;
    clearInterval(watch);
  } else await ended;
  rmSync(folder, { recursive: true, force: true });
}

/** No display, or none wanted: only the stand-in of Electron can run so. */
export const isHeadless = () =>
  process.platform === 'linux' &&
  (!(process.env.DISPLAY || process.env.WAYLAND_DISPLAY) || process.argv.includes('--headless'));

/** Electron where its program can be had, else Chromium in its place. Never loads the package `electron`. */
export async function findProgram(): Promise<Program> {
  if (isHeadless()) return standIn();
  const installed = installedProgram();
  if (installed) return installed;
  if (process.platform === 'linux' && existsSync(NO_DOWNLOAD)) return standIn();
  console.log('Fetching Electron …');
  await download();
  const fetched = installedProgram();
  if (fetched) return fetched;
  if (process.platform !== 'linux') {
    throw new Error('Electron could not be downloaded. Check the network connection and start again.');
  }
  mkdirSync(resolve('node_modules/.cache'), { recursive: true });
  writeFileSync(NO_DOWNLOAD, '');
  return standIn();
}
