import { expect, skipWithoutStandIn, test } from '#testing/application.ts';

test('a link that nobody here waits for signs nobody in', async ({ application }) => {
  skipWithoutStandIn();
  application.signIn();
  await application.start();
  const strip = await application.page('/main');
  const tokens = await strip.evaluate(() => desktopAPI.getTokens());
  // As a link in an answer does.
  await strip.evaluate((site) => desktopAPI.openExternal(`${site}/login`), application.service.origin);

  await application.electron.evaluate(() => standin.testing.answerDialogs('Cancel'));
  await application.startAgain('orbisk-test://auth-callback?accessToken=foreign&idToken=foreign');
  await application.electron.evaluate(() => standin.testing.waitForCall('dialog.showMessageBox'));
  expect(await strip.evaluate(() => desktopAPI.getTokens())).toEqual(tokens);
});

test('the logs reach support, without the signature of their address', async ({ application }) => {
  application.signIn();
  await application.start();
  const strip = await application.page('/main');
  expect(await strip.evaluate(() => desktopAPI.uploadLog())).toMatchObject({
    success: true,
    uploadId: expect.any(String),
  });
  const log = await strip.evaluate(async () => {
    const [newest] = await logViewerAPI.getFiles();
    return newest ? logViewerAPI.getContent(newest.path, 2000) : [];
  });
  const text = log.map(({ raw }) => raw).join('\n');
  expect(text).toContain('[OSS] Upload successful');
  expect(text).not.toContain('signature=');
});

test('a dark theme chosen on a page is the shell’s too, from the first moment of the next start', async ({
  application,
}) => {
  application.signIn();
  await application.start();
  const isDark = () =>
    application.electron.evaluate(async ({ app, nativeTheme }) => {
      await app.whenReady();
      return nativeTheme.shouldUseDarkColors;
    });
  const tab = await application.page('/');
  await tab.evaluate(() => localStorage.setItem('theme', 'dark'));
  await expect.poll(isDark).toBe(true);
  await application.electron.close();
  await application.start();
  expect(await isDark()).toBe(true);
});
