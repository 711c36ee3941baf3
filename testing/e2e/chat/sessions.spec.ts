import type { Page } from '@playwright/test';
import { MessageType } from '#contract/records/message.ts';
import type { Service } from '#service/start-service.ts';
import { chat, composer } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

// Brings the bridge into the page.
test.beforeEach(({ shell: _shell }) => {});

const tabs = (page: Page) => page.getByRole('list', { name: 'Sessions of this task' });
const tab = (page: Page, name: string) => tabs(page).getByRole('button', { name, exact: true });
const open = (page: Page) => tabs(page).locator('[aria-current="page"]');

/** A task with two more sessions, of which the last has no tab. */
function addTask(service: Service, isScheduled = false): number {
  const add = (chat_title: string, fields: object) =>
    service.addChat({ chat_title, is_cron_chat: isScheduled, ...fields }, [
      { msg_type: MessageType.User, msg_content: `What about ${chat_title}?` },
    ]);
  const { chat_id: parent } = add('Harbour', {});
  add('Ferries', { parent_chat_id: parent, selected: false, shown: !isScheduled });
  add('Cranes', { parent_chat_id: parent, selected: false, shown: false });
  return parent;
}

test('the sessions of a task are tabs, and the history brings back those without one', async ({ page, service }) => {
  await page.goto(`/chat?id=${addTask(service)}`);
  await expect(open(page)).toHaveText('Harbour');
  await expect(tabs(page).getByRole('listitem')).toHaveCount(2);
  await expect(composer(page)).toBeFocused();

  await tab(page, 'Harbour').press('ArrowRight');
  await expect(tab(page, 'Ferries')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(chat(page).getByText('What about Ferries?')).toBeVisible();

  service.plan({ path: 'family_chat_state', trouble: { status_code: 1, status_msg: 'Not now' } });
  await tab(page, 'Harbour').click();
  await expect(page.getByText('Not now')).toBeVisible();
  await expect(open(page)).toHaveText('Ferries');

  await page.getByRole('button', { name: 'Session history' }).click();
  await page.getByRole('menuitem', { name: /Cranes/ }).click();
  await expect(chat(page).getByText('What about Cranes?')).toBeVisible();
  await expect(tabs(page).getByRole('listitem')).toHaveCount(3);

  await tabs(page).getByRole('listitem').filter({ hasText: 'Cranes' }).hover();
  await tabs(page).getByRole('button', { name: 'More actions' }).nth(2).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(page.getByText('Closed sessions can be found in your session history.')).toBeVisible();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(open(page)).toHaveText('Harbour');
  await expect(tabs(page).getByRole('listitem')).toHaveCount(2);
});

test('a new session opens beside the others and is renamed in its tab', async ({ page, service }) => {
  await page.goto(`/chat?id=${addTask(service)}`);
  await page.getByRole('button', { name: 'Create Branch Session' }).click();
  await expect(open(page)).toHaveText('New Session');
  await page.reload();
  await expect(page).toHaveTitle('Harbour');

  const field = page.getByLabel('Task title');
  await open(page).dblclick();
  await field.fill('Never');
  await field.press('Escape');
  await open(page).dblclick();
  await field.fill('  ');
  await field.press('Enter');
  await expect(open(page)).toHaveText('New Session');
  await open(page).dblclick();
  await field.fill('Tolls');
  await field.press('Enter');
  await expect(open(page)).toHaveText('Tolls');
  const namings = () => service.requests.filter(({ path }) => path.endsWith('rename_chat')).length;
  await expect.poll(namings).toBe(1);
});

test('what is typed right after a click on a session, or on "Create Branch Session", stands there', async ({
  page,
  service,
}) => {
  await page.goto(`/chat?id=${addTask(service)}`);
  await expect(composer(page)).toBeFocused();
  const saving = service.hold('family_chat_state');
  await tab(page, 'Ferries').click();
  await saving.arrived;
  await page.keyboard.type('When?');
  saving.letGo();
  await expect(chat(page).getByText('What about Ferries?')).toBeVisible();
  await expect(composer(page)).toHaveText('When?');

  const creating = service.hold('new_session');
  await page.getByRole('button', { name: 'Create Branch Session' }).click();
  await creating.arrived;
  await page.keyboard.type('Tolls');
  creating.letGo();
  await expect(open(page)).toHaveText('New Session');
  await expect(composer(page)).toHaveText('Tolls');
});

test('a scheduled task shows one run, lists all, and deletes them one by one', async ({ page, service }) => {
  const parent = addTask(service, true);
  await page.goto(`/chat?id=${parent + 1}`);
  await expect(open(page)).toHaveText('HarbourFerries');
  await expect(tabs(page).getByRole('listitem')).toHaveCount(1);
  await expect(page.getByRole('button', { name: 'Create Branch Session' })).toBeHidden();
  await expect(composer(page)).toBeFocused();

  const history = page.getByRole('button', { name: 'View run history' });
  await history.press('Enter');
  const run = (name: string) => page.getByRole('listitem').filter({ hasText: name });
  await expect(run('Cranes').getByRole('button', { name: 'Cranes' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(open(page)).toHaveText('HarbourCranes');

  await history.click();
  await run('Cranes').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(open(page)).toHaveText('HarbourFerries');
});
