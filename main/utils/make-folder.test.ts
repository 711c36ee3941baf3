import { mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { makeFolder } from './make-folder.ts';

const root = mkdtempSync(join(tmpdir(), 'folder-'));
afterAll(() => rmSync(root, { recursive: true }));

test('makes missing parents, and is content with a folder that exists', async () => {
  const path = join(root, 'a/b/c');
  await makeFolder(path);
  await makeFolder(path);
  expect(statSync(path).isDirectory()).toBe(true);
});

test('says why it cannot', async () => {
  writeFileSync(join(root, 'file'), '');
  await expect(makeFolder(join(root, 'file'))).rejects.toThrow('EEXIST');
  await expect(makeFolder(join(root, 'file/folder'))).rejects.toThrow('ENOTDIR');
});

test.runIf(process.platform === 'linux')('does not try for ever where the system denies folders', async () => {
  await expect(makeFolder('/proc/none/folder')).rejects.toThrow('ENOENT');
});
