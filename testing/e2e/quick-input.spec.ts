import type { Page } from '@playwright/test';
import { type Application, expect, test } from '#testing/application.ts';

async function openQuickInput(application: Application): Promise<Page> {
  await application.electron.evaluate(() => standin.testing.pressGlobalShortcut('Alt+A'));
  const page = await application.page('/mini-chat');
  await page.getByRole('textbox').waitFor();
  await expect(page.getByRole('textbox')).toBeFocused();
  return page;
}

const windowHeight = (page: Page) => page.evaluate(() => innerHeight);

test('a quick task streams in its own window and goes on in the main one', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await tab.getByRole('textbox').waitFor();

  const quickInput = await openQuickInput(application);
  application.service.plan({ path: 'send_msg', trouble: { status_code: 9, status_msg: 'No agent is free' } });
  await quickInput.keyboard.type('Write a long answer');
  await quickInput.keyboard.press('Enter');
  await expect(quickInput.getByText('No agent is free')).toBeVisible();
  await expect(quickInput.getByRole('textbox')).toHaveText('Write a long answer');
  expect(await windowHeight(quickInput)).toBe(350);

  await quickInput.keyboard.press('Enter');
  await expect(quickInput.getByRole('heading', { name: 'A weekend in the old harbour town' })).toBeVisible();
  await expect.poll(() => windowHeight(quickInput)).toBe(680);
  await quickInput.getByRole('button', { name: 'Open in the main window' }).click();
  await expect(tab.getByRole('heading', { name: 'A weekend in the old harbour town' })).toBeVisible();
  await expect.poll(() => quickInput.isClosed()).toBe(true);
});

test('a message for a recent chat leads to that chat in the main window', async ({ application }) => {
  application.service.addChat({ chat_title: 'Quarterly budget' }, [{ msg_type: 1, msg_content: 'Add up the columns' }]);
  application.signIn();
  await application.start();
  const tab = await application.page('/');

  const quickInput = await openQuickInput(application);
  await quickInput.getByRole('button', { name: 'New chat' }).click();
  await quickInput.getByRole('menuitem', { name: 'Quarterly budget' }).click();
  await quickInput.getByRole('textbox').pressSequentially('And the rows');
  await quickInput.keyboard.press('Enter');
  await expect(tab.getByText('And the rows').first()).toBeVisible();
  await expect(tab.getByText('Add up the columns')).toBeVisible();
  await expect.poll(() => quickInput.isClosed()).toBe(true);
});
