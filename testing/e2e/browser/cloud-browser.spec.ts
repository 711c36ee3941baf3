import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { INSTANT } from '#service/start-service.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

test('the user watches an agent that shops in the cloud, signs in for it by keyboard, and gives its browser back', async ({
  page,
  shell: _shell,
  service,
}) => {
  Object.assign(service.pace, INSTANT);
  const task = { text: 'Shop for me', chat_type: String(ChatType.Agent) };
  await fetch(`${service.origin}/tasks`, { method: 'POST', body: new URLSearchParams(task) });
  const waiting = () => service.cloud.chats.withStatus(ChatStatus.WaitBrowserTakeover)[0]?.chat_id;
  await expect.poll(waiting).toBeDefined();
  await page.goto(`/chat?id=${waiting()}`);

  // Watching is not touching.
  const panel = page.getByRole('tabpanel');
  const shop = page.frameLocator('iframe');
  await expect(panel.getByRole('img', { name: "Browser's View" })).toBeVisible();
  await expect(shop.getByRole('heading', { name: 'Sign in' })).toBeVisible();
  const name = shop.getByLabel('Name');
  await expect(name.click({ timeout: 1000 })).rejects.toThrow(/Timeout/);
  await page.getByRole('tab', { name: 'Files' }).click();
  await page.getByRole('tab', { name: 'Current Process' }).click();

  await chat(page).getByRole('button', { name: 'Take Over' }).press('Enter');
  await expect(page.getByText('You have control of the AI window')).toBeVisible();
  expect(await findBarriers(page, 'main')).toEqual([]);
  while (!(await name.evaluate((field) => field === document.activeElement))) await page.keyboard.press('Tab');
  await page.keyboard.type('Robin');
  await page.keyboard.press('Tab');
  await page.keyboard.type('high-water-7');
  await page.keyboard.press('Enter');
  await expect(shop.getByText('Signed in as Robin')).toBeVisible();

  await page.getByRole('button', { name: 'End Takeover' }).press('Enter');
  await expect(chat(page).getByText('the last click, “Order and pay”, is yours')).toBeVisible();

  // One frame went from place to place, and kept its page.
  const viewers = service.requests.filter(({ path }) => path === '/vnc/');
  expect(viewers).toHaveLength(1);
});
