import type { Page } from '@playwright/test';
import { type SendMessageRequest, ChatStatus, ChatType, WorkspaceStorageMode } from '#contract/records/chat.ts';
import { INSTANT, type Service } from '#service/start-service.ts';
import { chat, composer, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

/** As the web site does it. */
async function beginElsewhere(service: Service): Promise<void> {
  Object.assign(service.pace, INSTANT);
  const task = { text: 'Plan a weekend at the harbour, and bring me everything', chat_type: String(ChatType.Agent) };
  await fetch(`${service.origin}/tasks`, { method: 'POST', body: new URLSearchParams(task) });
  const isDone = () => service.cloud.chats.withStatus(ChatStatus.Finished).length;
  await expect.poll(isDone).toBe(1);
}

async function openFromSearch(page: Page): Promise<void> {
  await page.goto('/');
  await page.getByRole('complementary').getByRole('button', { name: 'Search' }).click();
  await page.getByRole('dialog', { name: 'Search' }).getByText('Plan a weekend').click();
}

test('a task of the web site is seen, read and continued here, and leaves this machine alone', async ({
  page,
  shell,
  service,
}) => {
  await beginElsewhere(service);
  await openFromSearch(page);
  const panel = page.getByRole('tabpanel');
  const open = (name: string | RegExp) => chat(page).getByRole('button', { name }).click();

  await expect(chat(page).getByRole('img', { name: 'The harbour in the morning' })).toBeVisible();
  await open('data/tides.json');
  await expect(panel.getByText('Old Town')).toBeVisible();
  await expect(panel.getByRole('treeitem', { name: 'tides.json' })).toBeVisible();

  await open('Open evening.svg');
  await expect(panel.getByRole('img', { name: 'evening.svg' })).toBeVisible();
  await panel.getByRole('button', { name: 'morning.svg' }).click();
  await expect(panel.getByRole('img', { name: 'morning.svg' })).toBeVisible();

  await open(/ferry\.wav/);
  const position = panel.getByRole('slider', { name: 'Position' });
  await expect(position).toBeEnabled();
  await position.press('End');
  await expect(position).toHaveAttribute('aria-valuetext', '0:02');

  await open(/weekend-plan\.md/);
  await expect(panel.getByRole('heading', { name: 'a weekend for two' })).toBeVisible();

  // The site shows in the answer, and not a second time below it.
  await open('Open 127.0.0.1');
  await expect(panel.frameLocator('iframe').getByRole('heading', { name: 'Come for the tide' })).toBeVisible();
  await expect(chat(page).getByText('The harbour town', { exact: true })).toHaveCount(0);

  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'map.txt', mimeType: 'text/plain', buffer: Buffer.from('N') });
  await expect(composer(page)).toBeVisible();
  await expect(async () => {
    await say(page, 'Take this map along');
    await expect(chat(page).getByText('Take this map along')).toBeVisible({ timeout: 1000 });
  }).toPass();
  // The message shows before its file is there, and goes with it.
  const findSent = () => service.requests.findLast(({ path }) => path.endsWith('chat/send_msg'));
  await expect.poll(findSent).toBeDefined();
  const sent = findSent();
  const request = JSON.parse(String(sent?.body)) as SendMessageRequest;
  expect(request).toMatchObject({ chat_type: ChatType.Agent, workspace_storage_mode: WorkspaceStorageMode.Web });
  expect(request.attachments?.[0]?.file.file_url).toMatch(service.cloud.storageOrigin());
  expect(request).not.toHaveProperty('workspace_dir');
  expect(shell.calls.map(({ channel }) => channel)).not.toContainEqual(expect.stringMatching(/^(file|system):/));
});
