import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { startService } from '#service/start-service.ts';
import { Application, expect, skipWithoutStandIn, test } from '#testing/application.ts';
import { chat, composer, say, task } from '#testing/chat-page.ts';

const textOf = async (page: Page) => (await chat(page).innerText()).replaceAll(/\s+/g, ' ');
const question = (msg_content: string) => [{ msg_type: MessageType.User, msg_content }];

async function openTab(application: Application, address: string): Promise<Page> {
  const strip = await application.page('/main');
  return application.tabOpenedBy(() => strip.evaluate((url) => void tabAPI.createTab(url), address));
}

test('an answer streams into two tabs; a reload and a lost network in its middle take nothing away', async ({
  application,
}) => {
  const { service } = application;
  const { chat_id: chatId } = service.addChat({ chat_title: 'Story' }, question('Tell a story'));
  const story = Array.from({ length: 300 }, (_, index) => `Wave ${index} reached the harbour.`).join(' ');
  application.signIn();
  await application.start();
  const first = await application.page('/');
  await task(first, /Story/).click();
  const { ended } = service.stream({ chat_id: chatId, text: story, rate: 20, characters: 25 });
  await expect(chat(first).getByText('Wave 3 reached')).toBeVisible();
  const second = await openTab(application, `/chat?id=${chatId}`);
  await expect(chat(second).getByText('Wave 3 reached')).toBeVisible();
  await first.reload();
  await expect(chat(first).getByText('Wave 3 reached')).toBeVisible();
  service.cut(3000);
  await ended;
  for (const page of [first, second]) {
    await expect.poll(() => textOf(page)).toContain(story);
    expect((await textOf(page)).split('Wave 5 reached')).toHaveLength(2);
    await expect(page.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  }
});

test('a reload during an outage stays with its task, which comes with the network', async ({ application }) => {
  const { service } = application;
  const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' }, question('When is low tide?'));
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await task(page, /Tides/).click();
  await expect(chat(page).getByText('When is low tide?')).toBeVisible();
  service.cut(Infinity);
  await page.reload();
  await expect(page.getByText('Failed to load the task')).toBeVisible();
  await composer(page).fill('And high tide?');
  service.cut();
  await expect(chat(page).getByText('When is low tide?')).toBeVisible();
  await expect(composer(page)).toHaveText('And high tide?');
  expect(new URL(page.url()).search).toBe(`?id=${chatId}`);
});

test('the end of a task is told once and by its name, and is no news where the user has seen it', async ({
  application,
}) => {
  skipWithoutStandIn();
  const { service } = application;
  const { feed } = service.cloud;
  const { chat_id: tides } = service.addChat({ chat_title: 'Tides' }, question('When is low tide?'));
  application.signIn();
  await application.start();
  const first = await application.page('/');
  await task(first, /Tides/).click();
  await expect(chat(first).getByText('When is low tide?')).toBeVisible();
  const second = await openTab(application, '/');
  await expect(task(second, /Tides/)).toHaveAccessibleName('Tides');
  await expect.poll(() => service.connections()).toBe(2);

  await application.electron.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.blur());
  feed.status(tides, ChatStatus.Generating);
  await expect(task(first, /Tides/)).toHaveAccessibleName('Tides');
  feed.status(tides, ChatStatus.Finished);
  await expect(task(second, /Tides/)).toHaveAccessibleName('Tides Unread');
  const notices = () => application.electron.evaluate(() => standin.testing.notifications.map(({ body }) => body));
  await expect.poll(notices).toEqual(['Tides is now complete.']);
  // No page has this one in its list yet.
  const { chat_id: ferries } = service.addChat({ chat_title: 'Ferries' }, question('When is the last ferry?'));
  feed.status(ferries, ChatStatus.Finished);
  await expect.poll(notices).toEqual(['Tides is now complete.', 'Ferries is now complete.']);
  await expect(task(second, /Ferries/)).toBeVisible();

  await application.electron.evaluate(() => standin.testing.clickNotification(0));
  await expect(first.locator('html')).not.toHaveAttribute('data-covered');
  await expect(task(second, /Tides/)).toHaveAccessibleName('Tides');
  await application.electron.evaluate(() => standin.testing.clickNotification(1));
  await expect(chat(first).getByText('When is the last ferry?')).toBeVisible();
  await expect(task(first, /Tides/)).toHaveAccessibleName('Tides');
  expect(await notices()).toHaveLength(2);
});

test('a service that was away says what became of the task', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'orbisk-service-'));
  const before = await startService({ dataDir });
  before.addChat({ chat_title: 'Plans' }, question('Any plans?'));
  const application = new Application(before);
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await task(tab, /Plans/).click();
  await expect(chat(tab).getByText('Any plans?')).toBeVisible();
  await say(tab, 'Write a long answer');
  await expect(chat(tab).getByRole('heading').first()).toBeVisible();

  await before.close();
  const after = await startService({ dataDir, port: Number(new URL(before.origin).port) });
  await expect(chat(tab).getByText('The service was stopped while this task was running.')).toBeVisible();
  await chat(tab).getByRole('button', { name: 'Retry' }).click();
  await expect(chat(tab).getByText('The service was stopped')).toBeHidden();
  await expect(chat(tab).getByRole('table')).toBeVisible();
  await application.electron.close();
  await after.close();
  for (const folder of [dataDir, application.folder]) rmSync(folder, { recursive: true, force: true });
});
