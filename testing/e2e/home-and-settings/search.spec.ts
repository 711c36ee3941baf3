import type { Page } from '@playwright/test';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { task, tasks } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

const search = (page: Page) => page.getByRole('dialog', { name: 'Search' });
const found = (page: Page) => search(page).getByRole('listitem');
const type = (page: Page, text: string) => search(page).getByRole('textbox', { name: 'Search' }).fill(text);

async function openSearch(page: Page) {
  await page.getByRole('complementary').getByRole('button', { name: 'Search' }).click();
  await expect(search(page).getByRole('textbox', { name: 'Search' })).toBeFocused();
}

test('any task is found by a few letters and opened by keyboard', async ({ page, shell: _shell, service }) => {
  const { chat_id: chatId } = service.addChat({ chat_title: 'Ferry to the islands' });
  for (let count = 1; count <= 50; count += 1) service.addChat({ chat_title: `Letter ${count} (a+b)` });
  await page.goto('/');
  await openSearch(page);
  await expect(found(page).first()).toContainText('Letter 50');
  await found(page).nth(19).scrollIntoViewIfNeeded();
  await expect(found(page)).toHaveCount(40);

  const asked = () => service.requests.filter(({ path }) => path.endsWith('search_chat_by_name')).length;
  const before = asked();
  // Letter by letter, but without a pause between them, however busy the machine is.
  await search(page)
    .getByRole('textbox', { name: 'Search' })
    .evaluate(() => {
      for (const letter of ['F', 'E', 'R', 'R', 'Y']) document.execCommand('insertText', false, letter);
    });
  await expect(found(page)).toHaveText([/^Ferry to the islands/]);
  expect(asked()).toBe(before + 1);
  await type(page, '(A+B');
  await expect(found(page)).toHaveCount(20);
  await type(page, 'nowhere');
  await expect(search(page).getByText('No search results')).toBeVisible();

  service.plan({ path: 'search_chat_by_name', trouble: { status_code: 7, status_msg: 'No' } });
  await type(page, 'isl');
  await expect(search(page).getByRole('alert')).toHaveText('The search failed.');
  await search(page).getByRole('button', { name: 'Try again' }).click();
  await expect(found(page)).toHaveCount(1);
  await search(page).getByRole('textbox', { name: 'Search' }).focus();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(`/chat?id=${chatId}`);
  await expect(search(page)).toHaveCount(0);
  await openSearch(page);
  await expect(found(page)).toHaveCount(1);

  // What is found stays when the rest fails to load, and goes on from there.
  await page.keyboard.type('letter'); // takes the place of the last search
  await expect(found(page)).toHaveCount(20);
  service.plan({ path: 'search_chat_by_name', trouble: { status_code: 7, status_msg: 'No' } });
  await found(page).nth(19).scrollIntoViewIfNeeded();
  await expect(search(page).getByRole('alert')).toHaveText('The search failed.');
  await search(page).getByRole('button', { name: 'Try again' }).click();
  await expect(found(page).nth(39)).toBeAttached();

  // Whoever comes back from another window goes on typing.
  const field = search(page).getByRole('textbox', { name: 'Search' });
  await field.evaluate((element) => {
    element.blur();
    element.focus();
  });
  await page.keyboard.type('s');
  await expect(field).toHaveValue('letters');
});

test('Enter opens the task that is marked, also when it was typed faster than anything is found', async ({
  page,
  shell: _shell,
  service,
}) => {
  const [island = 0, harbour = 0] = ['Ferry to the island', 'Ferry to the harbour', 'Tides'].map(
    (chat_title) => service.addChat({ chat_title }).chat_id,
  );
  await page.goto('/');
  await openSearch(page);
  await expect(found(page)).toHaveCount(3);
  const answer = service.hold('search_chat_by_name');
  await page.keyboard.type('harb');
  await page.keyboard.press('Enter');
  await answer.arrived;
  await expect(search(page)).toBeVisible();
  answer.letGo();
  await expect(page).toHaveURL(`/chat?id=${harbour}`);
  await expect(search(page)).toHaveCount(0);

  await openSearch(page);
  await page.keyboard.type('ferry');
  await expect(found(page)).toHaveText([/harbour/, /island/]);
  await page.keyboard.press('ArrowDown');
  await expect(
    found(page)
      .nth(1)
      .getByRole('button', { name: /island/ }),
  ).toBeFocused();
  await page.keyboard.type(' ');
  await expect(page).toHaveURL(`/chat?id=${island}`);

  await openSearch(page);
  await expect(found(page)).toHaveCount(2);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.type('x');
  await expect(search(page).getByRole('textbox', { name: 'Search' })).toHaveValue('ferryx');
});

test('a found task is renamed and deleted everywhere, and opens beside a running one', async ({
  page,
  shell,
  service,
}) => {
  const ids = ['Old ferry', 'Gone ferry', 'Runs'].map((chat_title) => service.addChat({ chat_title }).chat_id);
  service.cloud.feed.status(ids[2] ?? 0, ChatStatus.Generating);
  shell.answer(tabBridge, { findTabByParentChatId: () => ({ success: true, tabId: null }) });
  await page.goto(`/chat?id=${ids[2]}`);
  await expect(task(page, 'Runs')).toHaveAttribute('aria-current', 'page');
  await openSearch(page);
  await type(page, 'ferry');
  const row = (name: string) => found(page).filter({ hasText: name });

  await row('Old ferry').hover();
  await row('Old ferry').getByRole('button', { name: 'Rename' }).click();
  await page.getByLabel('Task title').fill('Half');
  await page.keyboard.press('Escape');
  await expect(row('Old ferry')).toBeVisible();
  await row('Old ferry').getByRole('button', { name: 'Rename' }).click();
  await page.getByLabel('Task title').fill('New ferry');
  await search(page).getByRole('button', { name: 'Save' }).click();
  await expect(row('New ferry')).toBeVisible();
  await expect(task(page, 'New ferry')).toBeAttached();

  await row('Gone ferry').hover();
  await row('Gone ferry').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog', { name: 'Delete “Gone ferry”?' }).getByRole('button', { name: 'Delete' }).click();
  await expect(found(page)).toHaveText([/^New ferry/]);
  await expect(tasks(page).getByText('Gone ferry')).toHaveCount(0);

  const created = () => shell.calls.filter(({ channel }) => channel === 'tab:create').map(({ args }) => args[0]);
  await row('New ferry').getByRole('button', { name: 'Open in a new tab' }).click();
  await expect.poll(created).toEqual([`app://./chat?id=${ids[0]}`]);
  await row('New ferry').getByRole('button', { name: 'New ferry' }).click();
  await expect.poll(created).toHaveLength(2);
  await expect(page).toHaveURL(`/chat?id=${ids[2]}`);
});
