import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { expect, test } from '#testing/application.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

test('a user who is not signed in yet does so in the page, and goes on there', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await application.page('/mini-chat');
  const former = await tab.evaluate(() => desktopAPI.getTokens());

  // Without a record of the last user a page does not know whose it is before this answer.
  application.service.hold('/v1/api/user/info');
  await tab.evaluate((name) => localStorage.removeItem(name), STORAGE_KEYS.userRecord);
  await tab.evaluate(() => location.assign('/experts'));
  await tab.getByRole('button', { name: 'Create' }).click({ timeout: LONG_PATIENCE });
  const dialog = tab.getByRole('dialog', { name: 'Welcome to Orbisk' });
  await expect(dialog).toBeVisible();
  const openGoogle = async () => {
    const opened = application.nextWindow();
    await dialog.getByRole('button', { name: 'Continue with Google' }).click();
    return opened;
  };

  // A closed window leaves everything as it was, without a word.
  await (await openGoogle()).close();
  await expect(dialog.getByRole('button', { name: 'Continue with Google' })).toBeEnabled();
  await expect(tab.getByRole('status').filter({ hasText: /./ })).toHaveCount(0);
  await (await openGoogle()).click('#allow', { noWaitAfter: true });
  await expect(tab.getByText('Login successful')).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(tab.getByText('Robin Reed').first()).toBeVisible();
  const tokens = await tab.evaluate(() => desktopAPI.getTokens());
  expect(tokens.accessToken).not.toBe(former.accessToken);
});
