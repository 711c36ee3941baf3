import type { Page } from '@playwright/test';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { task, tasks } from '#testing/chat-page.ts';
import { installShell } from '#testing/page-test.ts';
import { expect, test } from '#testing/tab-test.ts';

const TIDE_LAB = 410_000_000_002;

const openMenu = (page: Page) => page.getByRole('button', { name: /^Account menu/ }).click();
async function choose(page: Page, from: string, to: string) {
  await openMenu(page);
  await page.getByRole('button', { name: `Workspace: ${from}` }).click();
  await page.getByRole('menuitem', { name: to }).click();
}

test.beforeEach(({ service }) => {
  service.addChat({ chat_title: 'My own' });
  service.addChat({ chat_title: 'Of the team', workspaceId: TIDE_LAB });
});

test('another workspace brings its tasks, in other tabs when they are looked at', async ({
  page,
  context,
  shell,
  service,
}) => {
  const other = await context.newPage();
  await installShell(other, shell, { serviceOrigin: service.origin });
  const cover = (isCovered: boolean) =>
    other.evaluate(([name, detail]) => void dispatchEvent(new CustomEvent(name, { detail })), [
      tabBridge.onCoveredChanged.channel,
      isCovered,
    ] as const);
  for (const tab of [other, page]) {
    await tab.goto('/');
    await expect(task(tab, 'My own')).toBeVisible();
  }
  await cover(true);
  await choose(page, 'Personal', 'Tide Lab');
  await expect(tasks(page).getByRole('listitem')).toHaveText(['Of the team']);
  // At the first visit to a team a hint tells the way back.
  await expect(page.getByText('You can switch accounts in the menu')).toBeVisible();
  await page.keyboard.press('Escape');

  await expect(task(other, 'My own')).toBeVisible();
  await cover(false);
  await expect(tasks(other).getByRole('listitem')).toHaveText(['Of the team']);
  await expect(other.getByText('You can switch accounts in the menu')).toHaveCount(0);
});

test('running tasks are not interrupted unasked, and every failure says what failed', async ({
  page,
  shell: _shell,
  service,
}) => {
  service.addChat({ chat_title: 'Runs', chat_status: ChatStatus.Generating });
  await page.goto('/');
  await expect(task(page, 'Runs')).toBeVisible();
  await openMenu(page);
  await page.getByRole('menuitem', { name: 'Logout' }).click();
  const question = page.getByRole('dialog', { name: 'Logout' });
  await expect(question).toContainText('interrupt all running tasks');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toHaveCount(0);

  await choose(page, 'Personal', 'Tide Lab');
  const dialog = page.getByRole('dialog', { name: 'Switch account' });
  await expect(dialog).toContainText('interrupt all running tasks');
  service.plan({ path: 'update_default', trouble: { status_code: 7, status_msg: 'Not today' } });
  await dialog.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByRole('status').getByText('Not today')).toBeVisible();
  await expect(task(page, 'Runs')).toBeVisible();

  service.plan({ path: 'list_chat', trouble: 503 });
  await dialog.getByRole('button', { name: 'Continue' }).click();
  await expect(dialog).toHaveCount(0);
  await expect(page.getByRole('complementary').getByRole('alert')).toBeVisible();
  await expect(task(page, 'Runs')).toHaveCount(0);
  // The account menu lies over it, to show the way back.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(task(page, 'Of the team')).toBeVisible();
});

test('an invitation leads into the team; whoever is removed from it goes on alone', async ({
  page,
  shell: _shell,
  service,
}) => {
  await page.goto(`/?invite_status=success&invite_workspace_name=Tide+Lab&invite_workspace_id=${TIDE_LAB}`);
  await expect(page.getByText('You have successfully joined the Tide Lab!')).toBeVisible();
  await page.getByRole('button', { name: 'Go to workspace' }).click();
  await expect(page).toHaveURL('/workspace-settings');
  await expect(page.getByRole('heading', { name: 'Tide Lab' })).toBeVisible();

  service.cloud.workspaces.lose(TIDE_LAB);
  await page.reload();
  const dialog = page.getByRole('dialog', { name: /removed from the workspace/ });
  await expect(dialog).toContainText('removed from the Tide Lab');
  service.plan({ path: 'update_default', trouble: { status_code: 7, status_msg: 'Not now' } });
  await page.keyboard.press('Escape');
  await expect(page.getByRole('status').getByText('Not now')).toBeVisible();
  await dialog.getByRole('button', { name: 'Go to personal' }).click();
  await expect(dialog).toHaveCount(0);
  await expect(tasks(page).getByRole('listitem')).toHaveText(['My own']);
});
