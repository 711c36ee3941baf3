import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { getLogContent, getLogFiles } from './log-files.ts';
import { parseLogLine } from './parse-log-line.ts';

const root = mkdtempSync(join(tmpdir(), 'viewer-'));
afterAll(() => rmSync(root, { recursive: true }));
const folder = join(root, 'logs');
mkdirSync(folder);
mkdirSync(join(root, 'logs-of-others'));
const log = join(folder, 'main-1.log');
writeFileSync(log, 'one\ntwo\nthree\nfour\nfive\n');
writeFileSync(join(folder, 'logs_1.zip'), '');
writeFileSync(join(root, 'logs-of-others', 'secret.log'), 'secret');

const lines: [line: string, timestamp: string, level: string, message: string][] = [
  ['[2024-01-15 10:30:45.123] [info] a [b] c', '2024-01-15 10:30:45.123', 'info', 'a [b] c'],
  ['[2024-01-15 10:30:45] [WARN] disk low', '2024-01-15 10:30:45', 'warn', 'disk low'],
  ['[2024-01-15 10:30:45] [info] ', '2024-01-15 10:30:45', 'info', ''],
  ['[2024-01-15 10:30:45.12] [info] x', '', 'info', '[2024-01-15 10:30:45.12] [info] x'],
  ['    at main.ts:7', '', 'info', '    at main.ts:7'],
];
for (const [raw, timestamp, level, message] of lines) {
  test(raw, () => expect(parseLogLine(raw)).toEqual({ timestamp, level, message, raw }));
}

test('lists logs and shows the last lines', () => {
  expect(getLogFiles(folder)).toMatchObject([{ name: 'main-1.log', path: log, size: 24 }]);
  expect(getLogFiles(join(root, 'missing'))).toEqual([]);
  expect(getLogContent(folder, log, 3).map(({ message }) => message)).toEqual(['four', 'five']);
});

test.each(['main-1.log', `${folder}/../logs-of-others/secret.log`, `${folder}-of-others/secret.log`])(
  'does not read %s',
  (path) => expect(getLogContent(folder, path)).toEqual([]),
);
