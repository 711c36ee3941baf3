import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { findChromium, SWITCHES } from '../browser/chromium.ts';
import { findDesktopProgram } from './find-program.ts';
import { record } from './record.ts';
import { runProgram } from './run-program.ts';
import { tellUser } from '../tell-user.ts';
import type { Part } from '../part.ts';

/** In a container the desktop's browser is mostly Chromium, which refuses to start for root unless told otherwise. */
async function openForRoot(address: string) {
  const { app } = await import('../application/app.ts');
  const profile = `--user-data-dir=${path.join(app.getPath('sessionData'), 'outside-browser')}`;
  // The pipe ends it with this process
  const flags = ['--no-sandbox', '--test-type', SWITCHES.noFirstRun, SWITCHES.basicPasswords, SWITCHES.pipe, profile];
  spawn(findChromium(), [...flags, address], { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] }).unref();
}

export class Shell implements Part<Electron.Shell> {
  async openExternal(url: string) {
    const address = new URL(url).href; // an address that is none fails, as in Electron
    record('shell.openExternal', url);
    const program = findDesktopProgram('xdg-open');
    if (!program) return tellUser(`Opened in the browser: ${url}`);
    const { code } = await runProgram(program, [address]);
    if (!code) return;
    if (process.getuid?.() !== 0 || !/^https?:/.test(address)) throw new Error(`Failed to open: ${url}`);
    await openForRoot(address);
  }

  /** Answers with the failure's text, or with nothing. */
  async openPath(file: string) {
    record('shell.openPath', file);
    if (!existsSync(file)) return 'Failed to open path';
    const program = findDesktopProgram('xdg-open');
    const code = program ? (await runProgram(program, [path.resolve(file)])).code : 0;
    return code ? 'Failed to open path' : '';
  }

  showItemInFolder(file: string) {
    record('shell.showItemInFolder', file);
    const program = findDesktopProgram('xdg-open');
    if (program) void runProgram(program, [pathToFileURL(path.dirname(file)).href]);
  }

  /** The trash is a folder in the user's home, so this is done for real everywhere. */
  async trashItem(file: string) {
    record('shell.trashItem', file);
    const { code } = await runProgram('gio', ['trash', '--', path.resolve(file)]);
    if (code) throw new Error(`Failed to move item to trash: ${file}`);
  }

  beep() {
    record('shell.beep');
  }
}
export const shell = new Shell();
