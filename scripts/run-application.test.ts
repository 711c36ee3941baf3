import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { runApplication } from './run-application.ts';

const folder = mkdtempSync(join(tmpdir(), 'run-application-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** Asks to be started again at its first start, and notes at each whether the service is there. */
const PROGRAM = `#!${process.execPath}
const { appendFileSync, readFileSync } = require('node:fs');
const { APP_SERVICE_ORIGIN, APP_RESTART_CODE } = process.env;
fetch(APP_SERVICE_ORIGIN).then(({ status }) => {
  appendFileSync(__filename + '.log', status + ' ');
  const isFirst = readFileSync(__filename + '.log', 'utf8') === '200 ';
  process.exit(isFirst ? Number(APP_RESTART_CODE) : 0);
});
`;

test.skipIf(process.platform === 'win32')('the service outlives a restart of the application', async () => {
  const command = join(folder, 'program.cjs');
  writeFileSync(command, PROGRAM, { mode: 0o700 });
  expect(await runApplication({ name: 'a test', command, isHeadless: true, env: {} }, join(folder, 'data'))).toBe(0);
  expect(readFileSync(`${command}.log`, 'utf8')).toBe('200 200 ');
});

test.skipIf(process.platform === 'win32')('a program that refuses to start says what to do', async () => {
  const command = join(folder, 'refusing.sh');
  const refusal = '[1:1] The SUID sandbox helper binary was found, but is not configured correctly.';
  writeFileSync(command, `#!/bin/sh\necho "${refusal}" >&2\nexit 1\n`, { mode: 0o700 });
  const told = vi.spyOn(console, 'error').mockReturnValue();
  expect(await runApplication({ name: 'a test', command, isHeadless: true, env: {} }, join(folder, 'data'))).toBe(1);
  expect(told).toHaveBeenCalledWith(expect.stringContaining('chmod 4755 chrome-sandbox'));
});
