import { spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from '@playwright/test';

/** The processes that name this folder in their command line, or have it as their home. */
function processesOf(folder: string): string[] {
  const isNamedIn = (file: string) => {
    try {
      return readFileSync(file, 'utf8').includes(folder);
    } catch {
      return false; // it has just ended
    }
  };
  const processes = readdirSync('/proc').filter((id) => /^\d+$/.test(id));
  return processes.filter((id) => ['cmdline', 'environ'].some((file) => isNamedIn(`/proc/${id}/${file}`)));
}

test('`npm start` without a display: each window is pictured, a request signs in, and nothing outlives a kill', async () => {
  test.skip(process.platform !== 'linux', 'Elsewhere the application needs a display.');
  test.slow(); // two windows, one after the other
  const home = mkdtempSync(join(tmpdir(), 'orbisk-start-'));
  const env = { ...process.env, HOME: home, APP_DATA_DIR: join(home, 'data') };
  const start = spawn(process.execPath, ['scripts/start.ts', '--headless', '--as-built'], { env });
  let output = '';
  start.stdout.on('data', (text) => (output += String(text)));
  const pictures = () => output.match(/^Picture of .+\.png$/gm)?.length ?? 0;
  try {
    await expect.poll(pictures, { timeout: 120_000 }).toBe(1);
    const [, service = ''] = /^Development service: (.+)$/m.exec(output) ?? [];
    await fetch(`${service}/login`, { method: 'POST' });
    await expect.poll(pictures, { timeout: 120_000 }).toBe(2);

    start.kill('SIGKILL');
    await expect.poll(() => processesOf(home)).toEqual([]);
    await expect(fetch(service)).rejects.toThrow();
  } finally {
    start.kill();
    rmSync(home, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
  }
});
