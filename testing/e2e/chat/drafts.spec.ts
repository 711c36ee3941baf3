import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { MessageType } from '#contract/records/message.ts';
import { type Application, expect, skipWithoutStandIn, test } from '#testing/application.ts';
import { chat, composer, task } from '#testing/chat-page.ts';

const addTask = ({ service }: Application, title: string) =>
  service.addChat({ chat_title: title }, [{ msg_type: MessageType.User, msg_content: `About ${title}` }]).chat_id;

test('what was typed and attached is where it was, through other tasks, reloads, tabs and restarts', async ({
  application,
}) => {
  skipWithoutStandIn();
  // The application starts twice.
  const tides = addTask(application, 'Tides');
  addTask(application, 'Ferries');
  application.signIn();
  await application.start();
  const page = await application.page('/');
  const text = () => composer(page);
  await text().pressSequentially('Plan a');
  // A crash of the whole application would not take it along.
  await application.electron.evaluate(() => standin.testing.waitForCall('session.flushStorageData'));
  const folder = mkdtempSync(join(tmpdir(), 'notes-'));
  const [notes = '', scraps = ''] = ['notes.txt', 'scraps.txt'].map((name) => join(folder, name));
  for (const file of [notes, scraps]) writeFileSync(file, 'At noon');
  await page.locator('input[type=file]').setInputFiles([notes, scraps]);
  await expect(page.getByTitle('scraps.txt')).toBeVisible();

  // What is written while a task opens goes to that task, also when that takes a second click.
  const openTides = async (word: string) => {
    const answer = application.service.hold('get_chat_detail');
    await task(page, /Tides/).click();
    await answer.arrived;
    await page.keyboard.type(word);
    answer.letGo();
  };
  application.service.plan({ path: 'get_chat_detail', trouble: 500 });
  await openTides('And ');
  await expect(page.getByText(/The service has a problem/)).toBeVisible();
  await openTides('low');
  await expect(chat(page).getByText('About Tides')).toBeVisible();
  await page.keyboard.type(' tide');
  await expect(text()).toHaveText('And low tide');
  await expect(page.getByTitle('notes.txt')).toBeHidden();
  await task(page, /Ferries/).click();
  await expect(text()).toHaveText('');

  const strip = await application.page('/main');
  const second = await application.tabOpenedBy(() =>
    strip.evaluate((id) => void tabAPI.createTab(`/chat?id=${id}`), tides),
  );
  await expect(composer(second)).toHaveText('And low tide');
  await composer(second).fill('In the second tab');
  await task(page, /Tides/).click();
  await page.evaluate((id) => location.assign(`/chat?id=${id}`), tides);
  await expect(chat(page).getByText('About Tides')).toBeVisible();
  await expect(text()).toHaveText('');
  await text().fill('In the first tab');
  await Promise.all([page.reload(), second.reload()]);
  await expect(text()).toHaveText('In the first tab');
  await expect(composer(second)).toHaveText('In the second tab');

  await application.electron.close();
  rmSync(scraps);
  await application.start();
  const after = await application.page('/');
  await expect(composer(after)).toHaveText('Plan a');
  await expect(after.getByTitle('notes.txt')).toBeVisible();
  await composer(after).press('End');
  await after.keyboard.type(' trip');
  await expect(after.getByTitle('scraps.txt').getByText('no longer there')).toBeVisible();
  await after.keyboard.press('Enter');
  await expect(after.getByText('No longer on this computer: scraps.txt')).toBeVisible();
  await after.getByRole('button', { name: 'Remove scraps.txt' }).click();
  await composer(after).press('Enter');
  await expect(chat(after).getByText('Plan a trip')).toBeVisible();
  await expect(chat(after).getByTitle('notes.txt')).toBeVisible();
  await expect(composer(after)).toHaveText('');
});

test('a slow service costs no key, and each message goes on its own', async ({ application }) => {
  skipWithoutStandIn();
  const { service } = application;
  for (const title of ['Tides', 'Ferries']) addTask(application, title);
  application.signIn();
  await application.start();
  const page = await application.page('/');
  await composer(page).fill('caf\u00e9');
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Control+x');
  const { keyboard } = page;

  const [left, opened] = [1, 2].map(() => service.hold('get_chat_detail'));
  await task(page, /Ferries/).click();
  await keyboard.type('For later');
  await left?.arrived;
  await task(page, /Tides/).click();
  await keyboard.type('High');
  for (const key of ['CapsLock', 'ArrowLeft', 'x', 'Backspace', 'Space', 'Control+v', 'Shift+Enter', 'Enter'])
    await keyboard.press(key);
  await keyboard.type('now ');
  await opened?.arrived;
  opened?.letGo();
  await expect(chat(page).getByText('About Tides')).toBeVisible();
  await keyboard.type('on');
  await expect.poll(() => composer(page).innerText()).toBe('High caf\u00e9\nnow on');
  left?.letGo();
  await task(page, /Ferries/).click();
  await expect(composer(page)).toHaveText('For later');
  // After a click into the box of the last task the user writes there until the other one comes, and goes on in that.
  const late = service.hold('get_chat_detail');
  await task(page, /Tides/).click();
  await late.arrived;
  await composer(page).click();
  await keyboard.type(' and');
  await expect(composer(page)).toHaveText('For later and');
  late.letGo();
  await expect(chat(page).getByText('About Tides')).toBeVisible();
  await keyboard.type(' on');
  await expect.poll(() => composer(page).innerText()).toBe('High caf\u00e9\nnow on and on');
  await task(page, /Ferries/).click();
  await expect(composer(page)).toHaveText('For later');
  await page.getByRole('button', { name: 'New Task' }).click();
  await keyboard.type('New');
  await expect(composer(page)).toHaveText('New');
  await task(page, /Tides/).click();
  await expect(composer(page)).toContainText('now on');
  await task(page, /Tides/).click();
  await keyboard.type('!');

  const sent = service.hold('send_msg');
  await keyboard.press('Enter');
  await keyboard.press('Enter');
  await sent.arrived;
  await keyboard.type('two\nthree\n', { delay: 30 });
  await expect(composer(page)).toHaveText('');
  await expect(chat(page).getByText('three', { exact: true })).toBeVisible();
  sent.letGo();
  const received = () =>
    service.requests
      .filter(({ path }) => path.endsWith('chat/send_msg'))
      .map(({ body }) => (JSON.parse(String(body)) as { text: string }).text);
  await expect.poll(received).toEqual(['High caf\u00e9\nnow on and on!', 'two', 'three']);
});

test('an expired session costs nobody what they wrote; who signs out leaves nothing behind', async ({
  application,
}) => {
  skipWithoutStandIn();
  const { service } = application;
  application.signIn();
  await application.start();
  const page = await application.page('/');
  const openInstructions = async (tab: Page) => {
    await tab.getByRole('button', { name: 'Tools' }).click();
    await tab.getByRole('menuitem', { name: 'Project Settings' }).click();
    return tab.getByRole('dialog').getByRole('textbox', { name: 'Instructions' });
  };
  await (await openInstructions(page)).fill('Answer in two sentences.');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await composer(page).fill('Plan a trip');
  // Another tab takes over what is out of sight, but not away from its instructions.
  await page.getByRole('button', { name: 'Schedules' }).click();
  await expect(composer(page)).toBeHidden();
  const strip = await application.page('/main');
  const second = await application.tabOpenedBy(() => strip.evaluate(() => void tabAPI.createTab('/')));
  await expect(composer(second)).toBeVisible();
  await page.getByRole('button', { name: 'New Task' }).click();
  await expect(composer(page)).toHaveText('Plan a trip');
  await expect(composer(second)).toHaveText('');
  service.plan({ path: 'send_msg', trouble: 401 });
  await page.keyboard.press('Enter');

  const login = await application.page('/login');
  await expect(login.getByText('Your session has expired.')).toBeVisible();
  await login.getByRole('button', { name: 'Continue With Google' }).click();
  await application.electron.evaluate(() => standin.testing.waitForCall('shell.openExternal'));
  await fetch(`${service.origin}/login`, { method: 'POST' });
  await application.page('/main');
  const again = await application.page('/');
  await expect(composer(again)).toHaveText('Plan a trip');
  await expect(await openInstructions(again)).toHaveValue('Answer in two sentences.');
  await again.keyboard.press('Escape');

  const kept = () => again.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('unsent/')).length);
  await expect.poll(kept).toBe(2);
  await again.getByRole('button', { name: /^Account menu/ }).click();
  await again.getByRole('menuitem', { name: 'Logout' }).click();
  const out = await application.page('/login');
  await expect(out.getByText('Create an account or log in to continue')).toBeVisible();
  expect(await out.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('unsent/')))).toEqual([]);
});
