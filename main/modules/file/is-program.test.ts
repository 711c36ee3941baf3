import { mkdirSync, mkdtempSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { isProgram } from './is-program.ts';

const folder = mkdtempSync(join(tmpdir(), 'programs-'));

test.each<[name: string, mode: number, isRun: boolean]>([
  ['report.pdf', 0o755, false],
  ['Makefile', 0o644, false],
  ['game', 0o755, true],
  ['Setup.EXE', 0o644, true],
  ['install.command', 0o644, true],
])('%s with mode %o would be run: %s', async (name, mode, isRun) => {
  writeFileSync(join(folder, name), '', { mode });
  expect(await isProgram(join(folder, name))).toBe(isRun);
});

test('a folder is opened, unless it is a program of macOS', async () => {
  for (const name of ['notes', 'Game.app']) mkdirSync(join(folder, name));
  expect([await isProgram(folder), await isProgram(join(folder, 'notes'))]).toEqual([false, false]);
  expect(await isProgram(join(folder, 'Game.app/'))).toBe(true);
});

test('a link is what it leads to, whatever it is called', async () => {
  writeFileSync(join(folder, 'hidden.command'), '');
  symlinkSync('hidden.command', join(folder, 'invoice.pdf'));
  expect(await isProgram(join(folder, 'invoice.pdf'))).toBe(true);
});
