import { MessageType } from '#contract/records/message.ts';
import { chat, composer, task } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

test('a dialog or page whose code cannot be fetched says so, costs only itself and can be tried again', async ({
  page,
  shell: _shell,
}) => {
  const code = /\/_next\/(SearchDialog|ExpertsPage)-/;
  await page.route(code, (route) => route.abort());
  await page.goto('/');
  await composer(page).fill('Plan a weekend');
  const menu = page.getByRole('complementary');
  await menu.getByRole('button', { name: 'Search' }).click();
  const failure = page.getByRole('dialog', { name: 'This could not be loaded.' });
  await failure.getByRole('button', { name: 'Try again' }).click();
  await page.keyboard.press('Escape');
  await expect(failure).toBeHidden();
  await expect(composer(page)).toHaveText('Plan a weekend');

  await menu.getByRole('button', { name: 'Search' }).click();
  await expect(failure).toBeVisible();
  await page.unroute(code);
  await failure.getByRole('button', { name: 'Try again' }).click();
  const search = page.getByRole('dialog', { name: 'Search' });
  await expect(search.getByRole('textbox')).toBeFocused();
  // With its style sheet.
  await expect(search.getByRole('textbox')).toHaveCSS('border-top-width', '0px');
  await page.keyboard.press('Escape');

  await page.route(code, (route) => route.abort());
  await menu.getByRole('button', { name: 'Experts' }).click();
  await expect(page.getByRole('main').getByRole('alert')).toHaveText('This could not be loaded.');
  await page.unroute(code);
  await page.getByRole('main').getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Experts' })).toBeVisible();
});

test('a dialog that is left by Escape while it loads stays closed', async ({ page, shell: _shell }) => {
  const { promise: mayCome, resolve: letCome } = Promise.withResolvers<void>();
  await page.route('**/_next/SearchDialog-*.js', async (route) => {
    await mayCome;
    await route.continue();
  });
  await page.goto('/');
  const isAsked = page.waitForRequest('**/_next/SearchDialog-*.js');
  await page.getByRole('complementary').getByRole('button', { name: 'Search' }).click();
  await isAsked;
  await page.keyboard.press('Escape');
  await composer(page).click();
  const hasCome = page.waitForResponse('**/_next/SearchDialog-*.js');
  letCome();
  await (await hasCome).finished();
  await page.keyboard.type('Tides');
  await expect(composer(page)).toHaveText('Tides');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a user who goes back to the open task while another page still loads stays with it', async ({
  page,
  shell: _shell,
  service,
}) => {
  service.addChat({ chat_title: 'Tides' }, [{ msg_type: MessageType.User, msg_content: 'When is low tide?' }]);
  const { promise: mayCome, resolve: letCome } = Promise.withResolvers<void>();
  await page.route('**/_next/ScheduleManagePage-*.js', async (route) => {
    await mayCome;
    await route.continue();
  });
  await page.goto('/');
  await task(page, /Tides/).click();
  await expect(composer(page)).toBeFocused();
  await page.getByRole('complementary').getByRole('button', { name: 'Schedules' }).click();
  await expect(page).toHaveURL(/schedule/);
  await task(page, /Tides/).click();
  await expect(page).toHaveURL(/chat\?id=/);
  letCome();
  await page.keyboard.type('And high tide?');
  await expect(composer(page)).toHaveText('And high tide?');
  await expect(chat(page).getByText('When is low tide?')).toBeVisible();
});
