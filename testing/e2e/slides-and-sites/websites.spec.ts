import { expect, test } from '#testing/application.ts';
import { chat, composer, say } from '#testing/chat-page.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

test('a published website loses its watermark, gets domains of its own, and is deleted', async ({ application }) => {
  const { service } = application;
  Object.assign(service.pace, { stepDelay: 50, chunkDelay: 5 });
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await expect(composer(page)).toBeVisible({ timeout: LONG_PATIENCE });
  await say(page, 'Publish a website');
  await chat(page).getByRole('button', { name: 'Settings' }).click({ timeout: LONG_PATIENCE });
  const settings = page.getByRole('dialog', { name: 'Website Settings' });

  // Until the service has agreed, nothing has changed.
  service.plan({ path: 'update_chat_website_watermark', trouble: { status_code: 1, status_msg: 'No' } });
  const watermark = settings.getByRole('switch', { name: 'Remove Watermark' });
  await watermark.click();
  await expect(page.getByText('Please wait a moment and try again')).toBeVisible();
  await expect(watermark).not.toBeChecked();
  await watermark.click();
  await expect(watermark).toBeChecked();

  // A name below the service's domain is set up at once.
  await settings.getByRole('button', { name: 'Connect', exact: true }).click();
  const connection = page.getByRole('dialog', { name: 'Connect Custom Domain' });
  const name = connection.getByRole('textbox', { name: 'Subdomain Name' });
  await name.fill('my_harbour');
  await expect(connection.getByText('Invalid subdomain format')).toBeVisible();
  await name.fill('Harbour ');
  await page.keyboard.press('Enter');
  await expect(settings.getByRole('button', { name: 'harbour.space.localhost' })).toBeVisible();

  // Any other domain is set up at its registrar, with the script of another maker. It takes until somebody has seen it.
  service.pace.stepDelay = 60_000;
  await settings.getByRole('button', { name: 'Connect', exact: true }).click();
  await connection.getByRole('textbox', { name: 'Domain Name' }).fill('example.com');
  await connection.getByRole('button', { name: 'Prefix WWW' }).click();
  await connection.getByRole('button', { name: 'Connect', exact: true }).click();
  await page.frameLocator('iframe[title="Entri"]').getByRole('button', { name: 'Set up' }).click();
  const own = settings.getByRole('listitem').filter({ hasText: 'www.example.com' }).last();
  await expect(own.getByText('Connecting')).toBeVisible();
  service.pace.stepDelay = 50;
  await expect(own.getByText('Connecting')).toBeHidden({ timeout: LONG_PATIENCE });
  await own.getByRole('button', { name: 'Disconnect Domain' }).click();
  await expect(own).toBeHidden();

  // The draft goes after the website, and only if that is gone.
  const deletions = () => service.requests.filter(({ path }) => path.endsWith('delete_chat_website')).length;
  service.plan({ path: 'delete_chat_website', trouble: { status_code: 1, status_msg: 'No' } });
  await settings.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Failed to delete website')).toBeVisible();
  expect(deletions()).toBe(1);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(settings).toBeHidden();
  expect(deletions()).toBe(3);
  await expect(chat(page).getByRole('button', { name: 'Settings' })).toBeHidden();
});
