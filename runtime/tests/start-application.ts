import type { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as sleep } from 'node:timers/promises';
import { _electron, type ElectronApplication } from 'playwright';
import { onTestFinished } from 'vitest';

const RUNTIME = path.resolve(import.meta.dirname, '..');
export const LAUNCHER = path.join(RUNTIME, 'launcher/electron');
export const FIXTURE = path.join(RUNTIME, 'fixture');

export function makeFolder() {
  const folder = mkdtempSync(path.join(tmpdir(), 'runtime-test-'));
  // Chromium's helpers may still write when it has ended
  onTestFinished(() => rmSync(folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 }));
  return folder;
}

/** What a program says, and the end of waiting for more once it has ended. */
export function listenTo(child: ChildProcess) {
  const lines: string[] = [];
  for (const output of [child.stdout!, child.stderr!])
    createInterface({ input: output }).on('line', (line) => lines.push(line));
  const ended = once(child, 'close');
  let hasEnded = false;
  void ended.then(() => (hasEnded = true));
  const until = async <T>(what: string, find: () => T) => {
    for (;;) {
      const found = find();
      if (found) return found;
      if (hasEnded) throw new Error(`The application ended before there was "${what}":\n${lines.join('\n')}`);
      await sleep(20);
    }
  };
  return { lines, ended, until };
}

const listeners = new WeakMap<ElectronApplication, ReturnType<typeof listenTo>>();

/** Starts the fixture as Playwright starts any Electron program. */
export async function startApplication(userData = makeFolder()) {
  process.env['ELECTRON_OVERRIDE_DIST_PATH'] = path.dirname(LAUNCHER);
  const args = [FIXTURE, `--user-data-dir=${userData}`, '--headless'];
  const application = await _electron.launch({ args, timeout: 120_000 });
  listeners.set(application, listenTo(application.process()));
  onTestFinished(() => application.close());
  return application;
}

/** Every view starts at about:blank, so its page has to be waited for. */
export function findPage(application: ElectronApplication, address: string) {
  const find = () => application.windows().find((window) => window.url().endsWith(address));
  return listeners.get(application)!.until(address, find);
}
