import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readdirSync, readFileSync, truncateSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { getLogFilePath, logger, startLogging } from './logger.ts';

test('lines have their fixed form, and a full file makes old ones go', () => {
  const folder = mkdtempSync(join(tmpdir(), 'log-'));
  const aged = (name: string, days: number) => {
    const path = join(folder, name);
    writeFileSync(path, '');
    const time = Date.now() / 1000 - days * 24 * 60 * 60;
    utimesSync(path, time, time);
    return path;
  };
  const [old, recent, foreign] = [aged('main-old.log', 8), aged('main-recent.log', 6), aged('other.log', 8)];

  startLogging(folder);
  logger.info('100 %d %c done');
  logger.debug('not written');
  const line = /^\[\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\.\d{3}\] \[info\] 100 %d %c done\n$/;
  expect(readFileSync(getLogFilePath(), 'utf8')).toMatch(line);
  expect(existsSync(old)).toBe(true);

  truncateSync(getLogFilePath(), 0);
  logger.warn('x'.repeat(10 * 1024 * 1024));
  logger.warn('next');
  expect([old, recent, foreign].map(existsSync)).toEqual([false, true, true]);
  expect(readFileSync(getLogFilePath(), 'utf8')).toMatch(/^\[.*\] \[warn\] x{99}[^]*\[warn\] next\n$/);
});

const WRITER = `
const { logger, startLogging } = await import('#main/utils/logger.ts');
startLogging(process.env.FOLDER);
console.log('ready');
for await (const _closed of process.stdin);
for (let count = 0; count < 20; count++) {
  logger.info('line');
  console.log('line');
  await new Promise((resolve) => setTimeout(resolve, 1));
}
process.exit(0);`;

test('a terminal that was closed does not fill the log', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'log-'));
  const writer = spawn(process.execPath, ['--input-type=module', '-e', WRITER], {
    env: { ...process.env, FOLDER: folder },
    stdio: ['pipe', 'pipe', 'ignore'],
  });
  await once(writer.stdout, 'data');
  await once(writer.stdout.destroy(), 'close');
  writer.stdin.end();
  await once(writer, 'exit');
  const [name] = readdirSync(folder);
  expect(readFileSync(join(folder, name!), 'utf8').trim().split('\n')).toHaveLength(20);
});
