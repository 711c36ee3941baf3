import { expect, test } from '#testing/application.ts';
import { chat, composer, say } from '#testing/chat-page.ts';

test('the agent asks for keys, and goes on with those that the user gives', async ({ application }) => {
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await say(page, 'Ask for secrets');
  const card = chat(page).getByRole('button', { name: 'Set Secret' });
  await expect(card).toBeVisible();
  await composer(page).fill('Half a thought');
  await card.click();

  const dialog = page.getByRole('dialog', { name: 'Get Secrets' });
  await dialog.getByLabel('WEATHER_API_KEY').fill('key of mine');
  application.service.plan({ path: 'send_msg', trouble: { status_code: 7, status_msg: 'Not now' } });
  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('Not now', { exact: true })).toBeVisible();
  await expect(dialog.getByLabel('WEATHER_API_KEY')).toHaveValue('key of mine');

  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect(dialog).toBeHidden();
  await expect(chat(page).getByText('these keys have arrived: WEATHER_API_KEY. I go on without')).toBeVisible();
  await expect(composer(page)).toHaveText('Half a thought');
});
