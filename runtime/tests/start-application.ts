import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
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

/** Starts the fixture as Playwright starts any Electron program. */
export async function startApplication(userData = makeFolder()) {
  process.env['ELECTRON_OVERRIDE_DIST_PATH'] = path.dirname(LAUNCHER);
  const args = [FIXTURE, `--user-data-dir=${userData}`, '--headless'];
  const application = await _electron.launch({ args, timeout: 120_000 });
  onTestFinished(() => application.close());
  return application;
}

/** Every view starts at about:blank, so its page has to be waited for. */
export async function findPage(application: ElectronApplication, address: string) {
  for (;;) {
    const page = application.windows().find((window) => window.url().endsWith(address));
    if (page) return page;
    await sleep(20);
  }
}
