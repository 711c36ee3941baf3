import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from '#testing/application.ts';
import { chat, composer, openAsked, say } from '#testing/chat-page.ts';

/** Found wherever a secret must not be. */
const MARK = 'MarkedSecret';

test('the agent asks for keys and goes on with them; they leave no trace on their way', async ({ application }) => {
  const { service } = application;
  application.signIn();
  await application.start();
  const page = await application.page('/');
  const logged: string[] = [];
  page.on('console', (message) => logged.push(message.text()));
  // Whatever the page shows at any time; only the user can reveal a value.
  await page.evaluate(() => {
    const seen: string[] = [];
    Object.assign(globalThis, { seen });
    const look = () => seen.push(document.body.textContent);
    new MutationObserver(look).observe(document.body, { childList: true, subtree: true, characterData: true });
  });

  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Project Settings' }).click();
  await page.getByRole('button', { name: 'Environment Variables' }).click();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Key Name').fill('ADDED');
  await page.getByLabel('Key Value').fill(`${MARK}-1`);
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Edit: ADDED' }).click();
  await page.getByPlaceholder('Enter value').fill(`${MARK}-2`);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await say(page, 'Ask for secrets');
  await composer(page).fill('Half a thought');
  const dialog = await openAsked(page, 'Set Secret', 'Get Secrets');
  const key = dialog.getByLabel('WEATHER_API_KEY');
  await key.fill(`${MARK}-3`);
  const submit = dialog.getByRole('button', { name: 'Submit' });
  // Neither a refused save nor a refused message takes away what was typed.
  for (const path of ['update_chat_backend_config', 'send_msg']) {
    service.plan({ path, trouble: { status_code: 7, status_msg: `Not now: ${path}` } });
    await submit.click();
    await expect(page.getByText(`Not now: ${path}`)).toBeVisible();
    await expect(key).toHaveValue(`${MARK}-3`);
  }
  await submit.click();
  await expect(chat(page).getByText('these keys have arrived: WEATHER_API_KEY. I go on without')).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(composer(page)).toHaveText('Half a thought');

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
  expect([stored, seen, page.url(), ...logged].filter((text) => text?.includes(MARK))).toEqual([]);
  // Logs, settings and the browser's own files.
  const files = readdirSync(application.folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name));
  expect(files.some((file) => file.endsWith('.log'))).toBe(true);
  expect(files.filter((file) => readFileSync(file).includes(MARK))).toEqual([]);
});
