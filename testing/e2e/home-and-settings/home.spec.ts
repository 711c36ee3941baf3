import { ModelType } from '#contract/records/chat.ts';
import { chat, composer, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

// Brings the bridge into the page.
test.beforeEach(({ shell: _shell }) => {});

test('the start screen offers prompts: by the Tab key, and by scenario', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Research' })).toBeVisible();
  await composer(page).focus();
  await page.keyboard.press('Shift+Tab');
  await expect(composer(page)).toBeEmpty();
  await composer(page).press('Tab');
  await expect(composer(page)).not.toBeEmpty();
  const taken = await composer(page).innerText();
  await page.keyboard.press('Tab');
  await expect(composer(page)).not.toBeFocused();

  await page.getByRole('button', { name: 'Pictures' }).click();
  await page.getByRole('button', { name: 'Paint the harbour in the evening' }).click();
  await expect(composer(page)).toHaveText('Paint the harbour in the evening');
  await page.getByRole('button', { name: 'Remove Pictures' }).click();
  await expect(composer(page)).toHaveText(taken);
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await expect(page.getByRole('menuitem')).toHaveText(['Slides', 'Learning']);
});

test('the next task begins with the model and the tools that were chosen', async ({ page, service }) => {
  await page.goto('/');
  const model = page.getByRole('button', { name: /^Model/ });
  await expect(model).toBeVisible();
  await model.click();
  await page.getByRole('menuitem', { name: 'Deep' }).click();
  await page.reload();
  await expect(model).toHaveText('Deep');
  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Browser Expert Off' }).click();
  await expect(page.getByRole('menuitem', { name: 'Browser Expert On' })).toBeVisible();
  await page.keyboard.press('Escape');

  await say(page, 'Plan a trip');
  await expect(chat(page).getByText('Plan a trip', { exact: true })).toBeVisible();
  const sent = () => service.requests.find(({ path }) => path.endsWith('send_msg'))?.body.toString();
  await expect.poll(sent).toBeDefined();
  expect(JSON.parse(sent() ?? '')).toMatchObject({
    model_option: { model_type: ModelType.Deep },
    sub_agent_ids: [100000000000001],
  });

  const todos = page.getByRole('region', { name: 'To-dos' });
  await todos.getByRole('button', { name: 'To-dos' }).click();
  await expect(todos.getByRole('listitem')).toHaveText([/Understand/, /Look for/, /Read what/]);
});

test('a service without experts has none on the start screen, nor in the sidebar', async ({ page, service }) => {
  service.cloud.switches.hasExperts = false;
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Research' })).toBeVisible();
  await expect(page.getByText(/Explore Experts|Experts by Orbisk/)).toHaveCount(0);
  expect(service.requests.filter(({ path }) => path.endsWith('list_for_homepage'))).toEqual([]);
});

test('announcements show once, run nothing, and lead to examples', async ({ page, service }) => {
  service.cloud.switches.hasAnnouncements = true;
  const alerts: string[] = [];
  page.on('dialog', (dialog) => {
    alerts.push(dialog.message());
    void dialog.dismiss();
  });
  await page.goto('/');
  const news = page.getByRole('dialog', { name: 'Pictures from words' });
  await expect(news).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(news).toHaveCount(0);
  await page.reload();
  const card = page.getByRole('complementary', { name: 'R7.1 is Here' });
  await card.getByRole('button', { name: 'Explore' }).click();
  await page.getByRole('button', { name: 'Try it: Draw the harbour: ferry' }).click();
  await expect(chat(page).getByText('Draw the harbour: ferry', { exact: true })).toBeVisible();
  await expect(card).toBeHidden();
  await expect(news).toBeHidden();
  expect(alerts).toEqual([]);
});
