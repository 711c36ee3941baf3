import { spawn } from 'node:child_process';
import { existsSync, globSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { findObstacle, installChromium } from './system-packages.mjs';

const PACKAGE = resolve('node_modules/electron');
/** Written when the download has failed: the next start comes at once, and one on another day tries again. */
const NO_DOWNLOAD = resolve('node_modules/.cache/electron-not-served');
const DAY = 24 * 60 * 60 * 1000;
const PATIENCE = 10_000;
const NOT_FETCHED = 'Electron could not be downloaded. Check the network connection and start again.';

export interface Program {
  readonly name: string;
  readonly command: string;
  /** Nobody sees its windows. */
  readonly isHeadless: boolean;
  readonly env: Readonly<Record<string, string>>;
}

/** Chromium behind Electron's interface takes the place of Electron's program, which meets an obstacle. */
export function standIn(obstacle?: string): Program {
  const trouble = installChromium(obstacle);
  if (trouble) throw new Error(trouble);
  return {
    name: "Chromium in Electron's place",
    command: resolve('runtime/launcher/electron'),
    isHeadless: !process.env.DISPLAY || process.argv.includes('--headless'),
    env: { ELECTRON_OVERRIDE_DIST_PATH: resolve('runtime/launcher') },
  };
}

function installedProgram(): Program | undefined {
  const pathFile = join(PACKAGE, 'path.txt');
  if (!existsSync(pathFile)) return undefined;
  const command = join(PACKAGE, 'dist', readFileSync(pathFile, 'utf8').trim());
  return existsSync(command) ? { name: 'Electron', command, isHeadless: false, env: {} } : undefined;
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

/** Electron where its program can be had, else Chromium in its place. Never loads the package `electron`. */
export async function findProgram(): Promise<Program> {
  const obstacle = findObstacle();
  if (obstacle) return standIn(obstacle);
  const installed = installedProgram();
  if (installed) return installed;
  const isLinux = process.platform === 'linux';
  const lastFailure = statSync(NO_DOWNLOAD, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  if (isLinux && Date.now() - lastFailure < DAY) return standIn(NOT_FETCHED);
  console.log('Fetching Electron …');
  await download();
  const fetched = installedProgram();
  if (fetched) return fetched;
  if (!isLinux) throw new Error(NOT_FETCHED);
  const program = standIn(NOT_FETCHED);
  mkdirSync(dirname(NO_DOWNLOAD), { recursive: true });
  writeFileSync(NO_DOWNLOAD, '');
  console.log(
    'Electron could not be downloaded: until tomorrow Chromium takes its place. To try again now: npx install-electron',
  );
  return program;
}
