import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { getEnvFilePath, loadEnv, parseEnvFile } from './load-env.ts';

const lines: [line: string, key: string, value: string | undefined][] = [
  ['  KEY = a=b  \r', 'KEY', 'a=b'],
  ['KEY="a b"', 'KEY', 'a b'],
  ["KEY='a'", 'KEY', 'a'],
  ['KEY="', 'KEY', ''],
  ['KEY=\'a"', 'KEY', '\'a"'],
  ['  # KEY=a', 'KEY', undefined],
  ['=a', '', undefined],
  ['export KEY=a', 'export KEY', 'a'],
  ['KEY=a\nKEY=b', 'KEY', 'b'],
];
for (const [line, key, value] of lines) {
  test(JSON.stringify(line), () => expect(parseEnvFile(line).get(key)).toBe(value));
}

function setVariables(variables: Record<string, string | undefined>) {
  for (const [name, value] of Object.entries(variables)) vi.stubEnv(name, value);
}
afterEach(() => vi.unstubAllEnvs());

test('a variable of the process wins over the file, also an empty one', () => {
  const folder = mkdtempSync(join(tmpdir(), 'env-'));
  writeFileSync(join(folder, '.env.local'), 'APP_BUILD_ENV=staging\nAPP_LOCALE=zh\n');
  setVariables({ APP_RUN_MODE: undefined, APP_BUILD_ENV: undefined, APP_LOCALE: '' });
  loadEnv(folder);
  expect([process.env.APP_BUILD_ENV, process.env.APP_LOCALE]).toEqual(['staging', '']);
});

test('an installed build without its file is the China edition; a development run sets nothing', () => {
  setVariables({ APP_RUN_MODE: 'development', APP_BUILD_ENV: undefined, APP_LOCALE: undefined });
  loadEnv('/nowhere');
  expect(process.env.APP_BUILD_ENV).toBeUndefined();
  setVariables({ APP_RUN_MODE: undefined });
  loadEnv('/nowhere');
  expect([process.env.APP_BUILD_ENV, process.env.APP_LOCALE]).toEqual(['prod', 'zh']);
});

test('a development run picks its file by locale and environment', () => {
  setVariables({ APP_RUN_MODE: 'development', APP_BUILD_ENV: 'prod', APP_LOCALE: 'zh' });
  expect(getEnvFilePath('/project')).toBe(join('/project', '.env.zh.production'));
});
