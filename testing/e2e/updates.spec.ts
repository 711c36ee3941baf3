import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from '#testing/application.ts';

test('a new version arrives without a word and is installed when the user quits', async ({ application }) => {
  // What the user once downloaded and starts: the updater replaces this file.
  const program = join(application.folder, 'Orbisk.AppImage');
  writeFileSync(program, 'old version');
  process.env.APPIMAGE = program;
  application.service.release('9.9.9');
  application.signIn();
  await application.start();
  delete process.env.APPIMAGE;

  const strip = await application.page('/main');
  const statuses = await strip.evaluate(async () => {
    const seen: string[] = [];
    await new Promise<void>((done) => {
      updaterAPI.onStatusChange(({ status }) => {
        // A small file may be there before there is progress to tell.
        if (status !== 'downloading') seen.push(status);
        if (status === 'downloaded' || status === 'error') done();
      });
    });
    return seen;
  });
  expect(statuses).toEqual(['checking', 'available', 'downloaded']);
  const dialogs = await application.electron.evaluate(() =>
    standin.testing.calls.filter(({ name }) => name.startsWith('dialog.')),
  );
  expect(dialogs).toEqual([]);

  await application.electron.close();
  expect(readFileSync(program)).toHaveLength(200_000);
});
