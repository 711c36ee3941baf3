import { expect, test } from '#testing/application.ts';

test('a link that nobody here waits for signs nobody in', async ({ application }) => {
  application.signIn();
  await application.start();
  const strip = await application.page('/main');
  const tokens = await strip.evaluate(() => desktopAPI.getTokens());

  await application.electron.evaluate(() => standin.testing.answerDialogs('Cancel'));
  application.startAgain('orbisk-test://auth-callback?accessToken=foreign&idToken=foreign');
  await application.electron.evaluate(() => standin.testing.waitForCall('dialog.showMessageBox'));
  expect(await strip.evaluate(() => desktopAPI.getTokens())).toEqual(tokens);
});

test('several pages that report the same chat show one notification, which leads back to it', async ({
  application,
}) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await application.electron.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.blur());

  const clicked = tab.evaluate(() => new Promise((done) => desktopAPI.onNotificationClick(done)));
  const options = { title: 'Done', body: 'The report is ready', data: { chatId: 7 } };
  for (const page of [tab, await application.page('/main')]) {
    expect(await page.evaluate((given) => desktopAPI.showNotification(given), options)).toEqual({ success: true });
  }
  expect(await application.electron.evaluate(() => standin.testing.notifications.length)).toBe(1);
  await application.electron.evaluate(() => standin.testing.clickNotification());
  expect(await clicked).toEqual({ chatId: 7 });
});

test('tray and shortcut open the quick-input window', async ({ application }) => {
  application.signIn();
  await application.start();
  await application.page('/');
  await application.electron.evaluate(() => standin.testing.clickTray());
  const input = await application.page('/mini-chat');
  await input.evaluate(() => void desktopAPI.miniChatClose());
  await expect.poll(() => application.electron.windows().includes(input)).toBe(false);
  await application.electron.evaluate(() => standin.testing.pressGlobalShortcut('Alt+A'));
  await application.page('/mini-chat');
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
