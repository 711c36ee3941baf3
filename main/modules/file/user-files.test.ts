import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

test('a file of the user that Electron takes for one of its archives is deleted as any other', async () => {
  const original = { ...fs, promises: { ...fs.promises } };
  const getBuiltinModule = process.getBuiltinModule.bind(process);
  vi.spyOn(process, 'getBuiltinModule').mockImplementation((name: string) =>
    name === 'original-fs' ? original : getBuiltinModule(name),
  );
  vi.spyOn(fs.promises, 'lstat').mockRejectedValue(new Error('Invalid package'));
  const { deleteFileCommand } = await import('./move-file.ts');

  const path = join(fs.mkdtempSync(join(tmpdir(), 'archive-')), 'app.asar');
  fs.writeFileSync(path, '');
  expect(await deleteFileCommand({ file_path: path })).toMatchObject({ success: true });
  expect(fs.existsSync(path)).toBe(false);
});
