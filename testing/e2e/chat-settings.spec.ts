import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { MessageType } from '#contract/records/message.ts';
import { expect, test } from '#testing/application.ts';
import { chat, composer, openAsked, say } from '#testing/chat-page.ts';

async function openSettings(page: Page, tab: string) {
  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Project Settings' }).click();
  const dialog = page.getByRole('dialog', { name: 'Project Settings' });
  await dialog.getByRole('button', { name: tab }).click();
  return dialog;
}

test('the agent asks for keys, and goes on with those that the user gives', async ({ application }) => {
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await say(page, 'Ask for secrets');
  await composer(page).fill('Half a thought');
  const dialog = await openAsked(page, 'Set Secret', 'Get Secrets');
  await dialog.getByLabel('WEATHER_API_KEY').fill('key of mine');
  application.service.plan({ path: 'send_msg', trouble: { status_code: 7, status_msg: 'Not now' } });
  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('Not now', { exact: true })).toBeVisible();
  await expect(dialog.getByLabel('WEATHER_API_KEY')).toHaveValue('key of mine');

  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect(dialog).toBeHidden();
  await expect(chat(page).getByText('these keys have arrived: WEATHER_API_KEY. I go on without')).toBeVisible();
  await expect(composer(page)).toHaveText('Half a thought');
});

test('keys go to the chat that they were asked for, and the user stays where they are', async ({ application }) => {
  const { service } = application;
  application.signIn();
  const other = service.addChat({ chat_title: 'Trip' }, [{ msg_type: MessageType.User, msg_content: 'Where to?' }]);
  await application.start();
  const page = await application.page('/');
  await say(page, 'Ask for secrets');
  const dialog = await openAsked(page, 'Set Secret', 'Get Secrets');
  await dialog.getByLabel('TIDES_API_KEY').fill('key of mine');

  const asking = Number(new URL(page.url()).searchParams.get('id'));
  const path = `/chat?id=${other.chat_id}`;
  // As a clicked notification does.
  await page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
  await expect(chat(page).getByText('Where to?')).toBeVisible();
  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect(dialog).toBeHidden();
  const answers = () => service.cloud.chats.messages(asking).map(({ msg_content: text }) => text);
  await expect.poll(answers).toContain('TIDES_API_KEY');
  expect(service.cloud.chats.messages(other.chat_id)).toHaveLength(1);
  expect(service.cloud.chats.find(asking)?.backend_config?.sensitive_param).toEqual({ TIDES_API_KEY: 'key of mine' });
  expect(page.url()).toContain(path);
});

/** Found wherever a secret must not be. */
const MARK = 'MarkedSecret';

test('a secret goes to the service, and leaves no trace on the way', async ({ application }) => {
  const { service } = application;
  application.signIn();
  await application.start();
  const page = await application.page('/');
  const console: string[] = [];
  page.on('console', (message) => console.push(message.text()));
  // Whatever the page shows at any time; only the user can reveal a value.
  await page.evaluate(() => {
    const seen: string[] = [];
    Object.assign(globalThis, { seen });
    const look = () => seen.push(document.body.textContent);
    new MutationObserver(look).observe(document.body, { childList: true, subtree: true, characterData: true });
  });

  const settings = await openSettings(page, 'Environment Variables');
  await settings.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Key Name').fill('ADDED');
  await page.getByLabel('Key Value').fill(`${MARK}-1`);
  await page.getByRole('button', { name: 'Save' }).click();
  await settings.getByRole('button', { name: 'Edit' }).click();
  await page.getByPlaceholder('Enter value').fill(`${MARK}-2`);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Edit variable success')).toBeVisible();
  await page.keyboard.press('Escape');

  await say(page, 'Ask for secrets');
  await openAsked(page, 'Set Secret', 'Get Secrets');
  service.plan({ path: 'update_chat_backend_config', trouble: 500 });
  await page.getByLabel('WEATHER_API_KEY').fill(`${MARK}-3`);
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByRole('status').getByText('problem')).toBeVisible();
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(chat(page).getByText('these keys have arrived')).toBeVisible();

  const chatId = Number(new URL(page.url()).searchParams.get('id'));
  const kept = { ADDED: `${MARK}-2`, WEATHER_API_KEY: `${MARK}-3` };
  expect(service.cloud.chats.find(chatId)?.backend_config?.sensitive_param).toEqual(kept);

  const carriers = service.requests.filter(({ url, body }) => `${url} ${body.toString()}`.includes(MARK));
  expect(new Set(carriers.map(({ path }) => path.split('/').at(-1)))).toEqual(
    new Set(['send_msg', 'update_chat_backend_config']),
  );
  expect(JSON.stringify(service.cloud.chats.messages(chatId))).not.toContain(MARK);
  const stored = await page.evaluate(() =>
    [localStorage, sessionStorage].flatMap((storage) => Object.values(storage)).join('\n'),
  );
  const seen = await page.evaluate(() => (globalThis as { seen?: string[] }).seen?.join('\n'));
  expect([stored, seen, page.url(), ...console].filter((text) => text?.includes(MARK))).toEqual([]);
  // Logs, settings and the browser's own files.
  const files = readdirSync(application.folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name));
  expect(files.some((file) => file.endsWith('.log'))).toBe(true);
  expect(files.filter((file) => readFileSync(file).includes(MARK))).toEqual([]);
});
