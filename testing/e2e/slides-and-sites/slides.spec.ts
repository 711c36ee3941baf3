import { expect, test } from '#testing/application.ts';
import { composer, say, task } from '#testing/chat-page.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

test('a deck that the agent made is edited on its slides, and only what was edited changes', async ({
  application,
}) => {
  const { service } = application;
  Object.assign(service.pace, { stepDelay: 100, chunkDelay: 5 });
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await expect(composer(page)).toBeVisible({ timeout: LONG_PATIENCE });
  await say(page, 'Make slides about our harbour');
  const edit = page.getByRole('button', { name: 'Edit', exact: true });
  await expect(edit).toBeVisible({ timeout: LONG_PATIENCE });
  // The chat knows the deck: its slides don't wait for the record that the editor reads again.
  const record = service.hold('get_chat_target_website');
  await edit.click();
  await expect(page).toHaveURL(/ppt\/edit/);

  const stage = page.frameLocator('iframe[src*="/ppt/interact"]');
  const slide = stage.locator('iframe:not([hidden])').contentFrame();
  const heading = slide.getByRole('heading', { level: 1 });
  await expect(heading).toHaveText('A harbour for everybody', { timeout: LONG_PATIENCE });
  record.letGo();
  await heading.evaluate((element) => {
    (element.firstChild as Text).data = 'A harbour for us all';
  });
  const chatId = new URL(page.url()).searchParams.get('chatId');
  const file = () =>
    Buffer.from(service.cloud.objects.get(`chat/${chatId}/harbour-deck/slide-1.html`)?.content ?? []).toString();
  const before = file();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('PPT saved successfully')).toBeVisible();
  expect(file()).toBe(before.replace('for everybody', 'for us all'));
  await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled();

  // With unsaved changes the user is asked before the slides give way to another page.
  await heading.evaluate((element) => element.append('!'));
  const question = page.getByRole('dialog', { name: 'Leave without saving?' });
  for (const leave of [
    () => page.getByRole('button', { name: 'Back to the task' }).click(),
    () => page.evaluate(() => history.back()),
    async () => {
      await page.getByRole('button', { name: 'Account menu' }).click();
      await page.getByRole('button', { name: 'Personal' }).click();
      await page.getByRole('menuitem', { name: 'Harbour Studio' }).click();
    },
  ]) {
    await leave();
    await question.getByRole('button', { name: 'Cancel' }).click();
    await expect(question).toBeHidden();
  }
  await expect(heading).toHaveText('A harbour for us all!');
  await expect(task(page, 'Make slides about our harbour')).toBeVisible();
  await page.getByRole('button', { name: 'Back to the task' }).click();
  await question.getByRole('button', { name: 'Leave' }).click();
  await expect(composer(page)).toBeVisible();
});
