import { expect, skipWithoutStandIn, test } from '#testing/application.ts';

test('the user signs in at the provider of their databases, and makes a project in its dashboard', async ({
  application,
}) => {
  skipWithoutStandIn();
  application.signIn();
  await application.start();
  const page = await application.page('/');
  // From here on, a new window is the provider's.
  await application.page('/mini-chat');
  const dialogs = page.getByRole('dialog');

  await page.getByRole('button', { name: 'Account menu' }).click();
  const opened = application.nextWindow();
  await page.getByRole('menuitem', { name: 'Supabase Integration' }).click();
  await (await opened).click('#allow', { noWaitAfter: true });
  await expect(page.getByText('Supabase connection successful')).toBeVisible();

  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Project Settings' }).click();
  await dialogs.getByRole('button', { name: 'Supabase' }).click();
  const choose = async (project: string) => {
    await dialogs.getByRole('button', { name: 'Connect' }).click();
    await page.getByRole('menuitem', { name: 'Harbour Lab' }).hover();
    await page.getByRole('menuitem', { name: project }).click();
  };
  // Two projects are there: a third one costs something.
  await choose('Add Project');
  const [dashboard] = await application.electron.evaluate(() => standin.testing.waitForCall('shell.openExternal'));
  await fetch(String(dashboard), { method: 'POST', body: new URLSearchParams({ name: 'Harbour lights' }) });
  // The browser goes behind the application again.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await expect(page.getByText('Supabase data synced successfully')).toBeVisible();
  await choose('Harbour lights');
  await expect(dialogs.getByText('Project: Harbour lights')).toBeVisible();
  // The choice would go with the page.
  await application.electron.evaluate(() => standin.testing.answerDialogs('Leave'));
});
