import { expect, test } from 'vitest';
import { findPage, startApplication } from './start-application.ts';

declare const desktop: { echo: (count: number) => Promise<unknown> };

test('an answer larger than Chromium takes at once arrives whole', { timeout: 600_000 }, async () => {
  const application = await startApplication();
  const page = await findPage(application, 'strip.html');
  await page.waitForLoadState();
  await application.evaluate(({ ipcMain }) => {
    ipcMain.handle('echo', (_event, count: number) => `-${'🌊'.repeat(count)}`);
  });
  expect(await page.evaluate(async () => (await desktop.echo(26e6)) === `-${'🌊'.repeat(26e6)}`)).toBe(true);
});
