import type { Page } from '@playwright/test';
import { type SendMessageRequest, ChatStatus, ChatType } from '#contract/records/chat.ts';
import { INSTANT, type Service } from '#service/start-service.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat, composer } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

/** A task of the web site that has made something. */
async function openTask(page: Page, service: Service, text: string): Promise<void> {
  Object.assign(service.pace, INSTANT);
  const task = { text, chat_type: String(ChatType.Agent) };
  await fetch(`${service.origin}/tasks`, { method: 'POST', body: new URLSearchParams(task) });
  const finished = () => service.cloud.chats.withStatus(ChatStatus.Finished);
  await expect.poll(() => finished().length).toBe(1);
  await page.goto(`/chat?id=${finished()[0]?.chat_id}`);
}

const toggle = (page: Page) => page.getByRole('button', { name: 'Web Edit Mode' });

const sent = (service: Service) =>
  service.requests
    .filter(({ path }) => path.endsWith('chat/send_msg'))
    .map(({ body }) => JSON.parse(String(body)) as SendMessageRequest);

test('an element of the website is picked and changed, and nothing that was typed on the way gets lost', async ({
  page,
  service,
  shell: _shell,
}) => {
  await openTask(page, service, 'Publish a website');
  await composer(page).fill('Later: a map');
  await toggle(page).click();
  const site = page.getByRole('tabpanel').frameLocator('iframe');
  const instruction = page.getByRole('textbox', { name: 'Ask for quick changes' });
  await site.getByRole('heading', { name: 'Come for the tide' }).click();
  await expect(instruction).toBeFocused();
  await page.keyboard.type('Make it blue');
  expect(await findBarriers(page)).toEqual([]);

  // A look at the whole chat, and back.
  await page.getByRole('button', { name: 'Close the workspace panel' }).click();
  await expect(toggle(page)).toHaveAttribute('aria-pressed', 'false');
  await toggle(page).click();
  await expect(site.locator('#iframe-selected-label')).toHaveText('<h1>');
  await expect(instruction).toHaveValue('Make it blue');
  await toggle(page).click();
  await expect(instruction).toBeHidden();
  await toggle(page).click();
  await site.getByRole('heading', { name: 'Old pier' }).click();
  await expect(instruction).toHaveValue('Make it blue');
  await page.keyboard.press('Enter');
  await expect(chat(page).getByText('Make it blue')).toBeVisible();
  await expect(toggle(page)).toHaveAttribute('aria-pressed', 'false');
  await expect(composer(page)).toHaveText('Later: a map');
  await expect.poll(() => sent(service)).toHaveLength(1);
  expect(sent(service)[0]).toMatchObject({ text: 'Make it blue', website_selection: '{"tag_name":"h2"}' });

  // The words for a picked element can also be written in the composer.
  await expect(toggle(page)).toBeEnabled();
  await toggle(page).click();
  await site.getByRole('heading', { name: 'Tram' }).click();
  await expect(instruction).toBeFocused();
  await composer(page).press('Enter');
  await expect.poll(() => sent(service)).toHaveLength(2);
  expect(sent(service)[1]).toMatchObject({ text: 'Later: a map', website_selection: '{"tag_name":"h2"}' });
  await expect(instruction).toBeHidden();
});

test('slides are changed in their editor', async ({ page, service, shell: _shell }) => {
  await openTask(page, service, 'Make slides');
  await toggle(page).click();
  await expect(page).toHaveURL(/\/ppt\/edit\?/);
});
