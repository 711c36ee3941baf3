import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, skipWithoutStandIn, test } from '#testing/application.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

test('a new version arrives without a word and is installed when the user quits', async ({ application }) => {
  skipWithoutStandIn();
  // What the user once downloaded and starts: the updater replaces this file.
  const program = join(application.folder, 'Orbisk.AppImage');
  writeFileSync(program, 'old version');
  process.env.APPIMAGE = program;
  application.service.release('9.9.9');
  application.signIn();
  await application.start();
  delete process.env.APPIMAGE;

  const strip = await application.page('/main');
  const readLog = () =>
    strip.evaluate(async () => {
      const [newest] = await logViewerAPI.getFiles();
      const entries = newest ? await logViewerAPI.getContent(newest.path) : [];
      return entries.map(({ message }) => message);
    });
  await expect.poll(readLog, { timeout: LONG_PATIENCE }).toContain('[Updater] 更新下载完成: 9.9.9');
  const dialogs = await application.electron.evaluate(() =>
    standin.testing.calls.filter(({ name }) => name.startsWith('dialog.')),
  );
  expect(dialogs).toEqual([]);

  await application.electron.close();
  expect(readFileSync(program)).toHaveLength(200_000);
});
