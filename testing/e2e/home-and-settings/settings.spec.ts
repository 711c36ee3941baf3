import { systemBridge } from '#contract/bridge/system.ts';
import { installShell } from '#testing/page-test.ts';
import { expect, test } from '#testing/tab-test.ts';

test('a new public name shows in every tab at once, and after a reload', async ({ page, context, service, shell }) => {
  const other = await context.newPage();
  await installShell(other, shell, { serviceOrigin: service.origin });
  for (const tab of [other, page]) {
    await tab.goto('/');
    await expect(tab.getByRole('button', { name: 'Account menu: Robin Reed' })).toBeVisible();
  }
  await page.getByRole('button', { name: /^Account menu/ }).click();
  await page.getByRole('menuitem', { name: 'Settings' }).click();
  await page.getByRole('textbox', { name: 'User Name' }).fill('Robin of the Reeds');
  // The menu's "Settings" leaves open ones as they are.
  shell.send(systemBridge.onMenuOpenSettings, undefined);
  await expect(other.getByRole('dialog', { name: 'Settings' })).toBeVisible();
  await other.keyboard.press('Escape');
  service.plan({ path: 'user/update_profile', trouble: { status_code: 7, status_msg: 'This name is taken' } });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('status').getByText('This name is taken')).toBeVisible();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  const menu = { name: 'Account menu: Robin of the Reeds' };
  await expect(page.getByRole('button', menu)).toBeVisible();
  await expect(other.getByRole('button', menu)).toBeVisible();
  await other.reload();
  await expect(other.getByRole('button', menu)).toBeVisible();
});
