import { expect, test } from '#testing/application.ts';

test('a signed-in user finds a tab, whose page reaches the shell', async ({ application }, testInfo) => {
  application.signIn();
  await application.start();

  const strip = await application.page('/main');
  await expect(strip.getByRole('list').getByRole('button')).toHaveCount(1);
  const tab = await application.page('/');
  expect(await tab.evaluate(() => desktopAPI.checkAuthStatus())).toMatchObject({ isLoggedIn: true });

  await testInfo.attach('window', { body: await application.picture(), contentType: 'image/png' });
});

test('a newcomer signs in through the browser', async ({ application }) => {
  await application.start();
  const slides = await application.page('/onboarding');
  for (const title of ['Deep integration with local files', 'Point it, automate it.']) {
    await expect(slides.getByRole('heading')).toHaveText(title);
    await slides.getByRole('button', { name: 'Next' }).click();
  }
  await slides.getByRole('button', { name: 'Get started' }).click();

  const login = await application.page('/login');
  await login.getByRole('button', { name: 'Continue With Google' }).click();
  const opened = await application.electron.evaluate(() => standin.testing.waitForCall('shell.openExternal'));
  expect(opened[0]).toContain(`${application.service.origin}/login`);
  await fetch(`${application.service.origin}/login`, { method: 'POST' });

  await application.page('/main');
});
