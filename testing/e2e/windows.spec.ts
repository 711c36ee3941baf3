import { expect, test } from '#testing/application.ts';

test('a reload costs one tab a moment, a crash costs every page one; the tabs stay', async ({ application }) => {
  application.signIn();
  await application.start();
  const first = await application.page('/');
  const strip = await application.page('/main');
  const second = await application.tabOpenedBy(() => first.evaluate(() => tabAPI.createTab('/chat')));
  const mark = () => void (document.body.dataset['mark'] = 'old');
  const isMarked = () => document.body?.dataset['mark'] === 'old';
  for (const page of [strip, first, second]) await page.evaluate(mark);

  await second.keyboard.press('Control+r');
  await second.waitForFunction(() => document.body?.dataset['mark'] === undefined);
  expect(await Promise.all([strip, first].map((page) => page.evaluate(isMarked)))).toEqual([true, true]);

  /** Nothing while a page is gone. */
  const addresses = () =>
    application.electron
      .evaluate(async ({ webContents }) => {
        const pages = webContents.getAllWebContents();
        const paths = await Promise.all(pages.map((page) => page.executeJavaScript('location.pathname')));
        return (paths as string[]).filter((path) => path !== '/mini-chat');
      })
      .catch(() => []);
  await application.electron.evaluate(({ webContents }) =>
    webContents.getAllWebContents()[0]?.forcefullyCrashRenderer(),
  );
  const notices = () => application.electron.evaluate(() => standin.testing.notifications.map(({ body }) => body));
  await expect.poll(notices).toEqual(['A page stopped working and was loaded again.']);
  await expect.poll(addresses).toEqual(['/main', '/', '/']);
});
