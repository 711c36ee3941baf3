import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { resolveFilePath } from './resolve-file-path.ts';

const out = mkdtempSync(join(tmpdir(), 'pages-'));
mkdirSync(join(out, 'chat'));
for (const file of ['index.html', 'chat/index.html', 'about.html', 'LICENSE']) writeFileSync(join(out, file), '');

const cases: [path: string, file: string | undefined][] = [
  ['/', 'index.html'],
  ['', 'index.html'],
  ['/chat', 'chat/index.html'],
  ['/chat/', 'chat/index.html'],
  ['/about', 'about.html'],
  ['/LICENSE', 'LICENSE'],
  ['/_next/missing.js', '_next/missing.js'],
  ['/a/../chat', 'chat/index.html'],
  ['/../secret.txt', undefined],
  [`/../${out.split('/').at(-1)}-other/index.html`, undefined],
];
for (const [path, file] of cases) {
  test(`"${path}"`, () => expect(resolveFilePath(out, path)).toBe(file && join(out, file)));
}
