import type { Page } from '@playwright/test';
import { findBarriers } from '#testing/barriers.ts';
import { chat, say, task } from '#testing/chat-page.ts';
import { INSTANT } from '#service/start-service.ts';
import { expect, test } from '#testing/tab-test.ts';

/** A morning of this machine. */
const morning = (day: number) => new Date(2030, 5, day, 8);

async function schedules(page: Page) {
  await page.getByRole('button', { name: 'Schedules' }).click();
  // The runs of an open task bear the names of the schedules.
  await expect(chat(page)).toHaveCount(0);
}
const job = (page: Page, name: RegExp) => page.getByRole('main').getByRole('button', { name });
async function act(page: Page, action: string) {
  await page.getByRole('main').getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: action }).click();
}

test.beforeEach(({ service, shell: _shell }) => void Object.assign(service.pace, INSTANT));

test('every morning at 8 the news are there, until the task is changed, paused and deleted', async ({
  page,
  service,
}) => {
  await page.goto('/');
  await say(page, 'Every morning at 8, sum up the news');
  await expect(chat(page).getByText('I will do this by myself')).toBeVisible();
  await expect(job(page, /Sum up the news.*08:00 AM, every day/)).toBeVisible();

  await page.getByRole('button', { name: 'New Task' }).click();
  service.setClock(morning(4));
  const withNews = task(page, 'Sum up the news Needs your attention');
  await expect(withNews).toBeVisible();
  await schedules(page);
  await job(page, /Sum up the news/).press('Enter');
  await page.getByRole('button', { name: '2030-06-04 08:00' }).click();
  await expect(chat(page).getByText('The news in short')).toBeVisible();
  await expect(withNews).toHaveCount(0);

  const dialog = page.getByRole('dialog', { name: 'Edit Scheduled Task' });
  await job(page, /every day/).click();
  await dialog.getByLabel('Name').fill('Papers');
  await dialog.getByRole('combobox', { name: 'How often' }).press('ArrowDown');
  await page.getByTitle('Weekly').click();
  service.plan({ path: 'cron/update_job', trouble: { status_code: 1, status_msg: 'Not now' } });
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Not now')).toBeVisible();
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByText('Discard your changes?')).toBeVisible();
  await page.keyboard.press('Escape');
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await expect(dialog).toHaveCount(0);
  await expect(job(page, /Papers.*only on Monday/)).toBeVisible();

  await schedules(page);
  await act(page, 'Pause');
  await expect(job(page, /Papers Paused/)).toBeVisible();
  service.setClock(morning(10));
  await act(page, 'Run now');
  await expect(chat(page).getByText('The news in short')).toBeVisible();
  await schedules(page);
  await job(page, /Papers/).click();
  await expect(page.getByRole('button', { name: /^2030-06-\d\d 08:00$/ })).toHaveText([
    '2030-06-10 08:00',
    '2030-06-04 08:00',
  ]);
  await act(page, 'Delete');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByText('Start adding schedules')).toBeVisible();
  await expect(task(page, 'Papers')).toHaveCount(0);
});

test('a run that fails marks its task in the sidebar', async ({ page, service }) => {
  const schedule = { instruction: 'Fail', expression: '0 8 * * *' };
  const { chat_id } = service.addChat({ chat_title: 'Count', is_cron_chat: true, schedule });
  await page.goto('/');
  await expect(task(page, 'Count')).toBeVisible();
  service.cloud.schedules.run(chat_id);
  await expect(task(page, 'Count Needs your attention')).toBeVisible();
});

test('a typed time is saved in any usual form, and one that is no time is marked', async ({ page, service }) => {
  service.addChat({
    chat_title: 'Count',
    is_cron_chat: true,
    schedule: { instruction: 'Count', expression: '0 8 * * *' },
  });
  await page.goto('/schedule');
  const dialog = page.getByRole('dialog', { name: 'Edit Scheduled Task' });
  const time = dialog.getByLabel('Time', { exact: true });
  const confirm = dialog.getByRole('button', { name: 'Confirm' });
  for (const [typed, saved] of [
    ['7:05 AM', '07:05 AM'],
    ['03:10 PM', '03:10 PM'],
    ['21:30', '09:30 PM'],
  ] as const) {
    await act(page, 'Edit');
    await time.click();
    await time.press('ControlOrMeta+A');
    await time.pressSequentially(typed);
    await confirm.click();
    await expect(dialog).toHaveCount(0);
    await expect(job(page, /Count/)).toContainText(`At ${saved}, every day`);
  }

  await act(page, 'Edit');
  await time.fill('half past');
  await confirm.click();
  await expect(dialog.getByText('Type a time such as')).toBeVisible();
  await expect(time).toHaveValue('half past');
  await expect(time).toHaveAttribute('aria-invalid', 'true');
  await time.fill('6 am');
  await time.press('Enter');
  await expect(time).toHaveValue('06:00 AM');
  await confirm.click();
  await expect(job(page, /Count/)).toContainText('At 06:00 AM');
});

test('a list that fails to load says so, keeps what it shows and goes on', async ({ page, service }) => {
  for (let number = 1; number <= 30; number++) {
    const schedule = { instruction: 'Count', expression: `0 ${number % 24} * * *` };
    service.addChat({ chat_title: `Task ${number}.`, is_cron_chat: true, schedule });
  }
  service.plan({ path: 'cron/list_job', trouble: 500 });
  await page.goto('/schedule');
  await expect(page.getByText('This could not be loaded.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(job(page, /Task 11\./)).toBeVisible();
  service.plan({ path: 'cron/list_job', trouble: 'cut off' });
  await job(page, /Task 11\./).scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  await expect(page.getByText('This could not be loaded.')).toBeVisible();
  await expect(job(page, /Task 11\./)).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(job(page, /Task 1\./)).toBeVisible();
  await expect(page.getByRole('main').getByRole('listitem')).toHaveCount(30);
});

for (const colorScheme of ['light', 'dark'] as const) {
  test(`schedules have no serious barrier in the ${colorScheme} theme`, async ({ page, service }) => {
    const schedule = { instruction: 'Count', expression: '0 8 * * 1', isPaused: true };
    const { chat_id } = service.addChat({ chat_title: 'Count', is_cron_chat: true, schedule });
    service.cloud.schedules.run(chat_id);
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await page.goto('/schedule');
    await job(page, /Count/).click();
    await expect(page.getByRole('main').getByRole('listitem')).toHaveCount(2);
    expect(await findBarriers(page)).toEqual([]);
    await act(page, 'Edit');
    await expect(page.getByLabel('Instructions')).toHaveValue('Count');
    expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
  });
}
