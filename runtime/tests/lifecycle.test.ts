import { spawn } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { FIXTURE, LAUNCHER, listenTo, makeFolder } from './start-application.ts';

function start(userData: string, env: NodeJS.ProcessEnv = {}, ...args: string[]) {
  const all = ['--headless', FIXTURE, `--user-data-dir=${userData}`, ...args];
  const child = spawn(LAUNCHER, all, { env: { ...process.env, ...env } });
  onTestFinished(() => void child.kill('SIGKILL'));
  const { lines, ended, until } = listenTo(child);
  const says = (text: string) => until(text, () => lines.includes(text));
  return { child, lines, says, ended };
}

/** All living processes that were started for this data folder. */
function processesOf(userData: string) {
  return readdirSync('/proc').filter((id) => {
    if (!/^\d+$/.test(id)) return false;
    try {
      const isAlive = !/^State:\s+Z/m.test(readFileSync(`/proc/${id}/status`, 'utf8'));
      return isAlive && readFileSync(`/proc/${id}/cmdline`, 'utf8').includes(userData);
    } catch {
      return false; // it has just ended
    }
  });
}

test('a second start hands its command line over, and a killed application leaves nothing behind', async () => {
  const userData = path.join(makeFolder(), 'data');
  const first = start(userData);
  await first.says('all pages are here');

  const second = start(userData, {}, 'orbisk://open');
  expect(await second.ended).toEqual([3, null]);
  await first.says('second start: orbisk://open');

  first.child.kill('SIGKILL');
  const next = start(userData); // at once, while Chromium is still ending
  await next.says('all pages are here');
  next.child.kill('SIGTERM');
  expect(await next.ended).toEqual([0, null]);
  await expect.poll(() => processesOf(userData)).toEqual([]);
});

test('a missing Chromium is one clear sentence', async () => {
  const { ended, lines } = start(makeFolder(), { CHROMIUM: '/nowhere' });
  expect(await ended).toEqual([1, null]);
  expect(lines).toEqual(['Chromium was not found: apt-get install chromium, or set CHROMIUM to its path']);
});
