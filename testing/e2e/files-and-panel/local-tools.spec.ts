import { execFileSync } from 'node:child_process';
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Locator } from '@playwright/test';
import { expect, test } from '#testing/application.ts';
import { chat, say, tasks } from '#testing/chat-page.ts';

/** The prompt takes no key in its first second, which begins when the page has drawn it. */
const readQuestion = async (question: Locator, text: string) => {
  await expect(question).toContainText(text);
  await question.evaluate(() => new Promise((idle) => requestIdleCallback(idle)));
  const since = await question.evaluate(() => performance.now());
  await question.page().waitForFunction((start) => performance.now() - start >= 1000, since);
};

test('the agent runs commands in its folder, and asks before it leaves it or deletes', async ({ application }) => {
  const diary = join(application.home, 'private/diary.txt');
  mkdirSync(join(application.home, 'private'));
  writeFileSync(diary, 'Dear diary');
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const question = tab.getByRole('dialog');

  await say(tab, 'Run echo "Tide at $((5 + 1)) o clock"');
  await expect(chat(tab).getByText('Tide at 6 o clock')).toBeVisible();

  await say(tab, `Run cat ${diary}`);
  await readQuestion(question, 'read, write, and edit your folder private');
  await tab.getByRole('button', { name: 'Deny' }).click();
  await expect(chat(tab).getByText('Command is not allowed by user').first()).toBeVisible();

  await say(tab, `Run rm ${diary}`);
  await readQuestion(question, 'about to delete diary.txt');
  await expect(question).toContainText(diary);
  await tab.keyboard.press('Escape');
  await expect(chat(tab).getByText('Command is not allowed by user')).toHaveCount(2);
  expect(existsSync(diary)).toBe(true);
});

test('a question leaves somebody who writes at their text, marks the task, and goes with the run', async ({
  application,
}) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const strip = await application.page('/main');
  const box = tab.getByRole('textbox').first();

  // The agent takes its time until the user is in the middle of a text.
  const { pace } = application.service;
  pace.chunkDelay = Infinity;
  await say(tab, 'Run rm old.txt');
  await box.pressSequentially('While you do that, ');
  pace.chunkDelay = 5;
  const question = tab.getByRole('alertdialog');
  await readQuestion(question, 'about to delete old.txt');
  await expect(strip.getByText('Needs your attention')).toBeAttached();
  await box.page().keyboard.type('think of Robin');
  await expect(box).toHaveText('While you do that, think of Robin');
  await expect(question).toBeVisible();

  await tab.getByRole('button', { name: 'Stop Task' }).click();
  await expect(question).toBeHidden();
  await expect(strip.getByText('Needs your attention')).toHaveCount(0);
});

test('"Stop Task" ends what the agent runs, also while the user writes', async ({ application }) => {
  const sleep = `sleep 3000.${process.pid}`;
  const processes = () => execFileSync('ps', ['-A', '-o', 'args=']).toString();
  application.signIn();
  await application.start();
  const tab = await application.page('/');

  await say(tab, `Run ${sleep}; touch went-on`);
  await expect.poll(() => processes().split('\n')).toContain(sleep);
  await tab.getByRole('textbox').first().fill('And then');
  await expect(tab.getByRole('button', { name: 'Send' })).toBeVisible();
  await tab.getByRole('button', { name: 'Stop Task' }).click();
  await expect(tab.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  // Its shell, which would go on, has the text among its arguments.
  await expect.poll(processes).not.toContain(sleep);
  expect(globSync(join(application.home, '.*/**/went-on'))).toEqual([]);
});

test('a command outlives a reload of its page; after a crash the agent hears of it, and nothing is done twice', async ({
  application,
}) => {
  const logs = () => globSync(join(application.home, '.*/**/tides.log'));
  const lines = () => logs().map((path) => readFileSync(path, 'utf8'));
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await say(tab, 'Run echo one >> tides.log; until [ -e go ]; do sleep 0.1; done; echo "Tide at $((5 + 1)) o clock"');
  await expect.poll(lines).toEqual(['one\n']);
  await tab.reload();
  await expect(tab.getByRole('button', { name: 'Stop Task' })).toBeVisible();
  writeFileSync(join(dirname(logs()[0]!), 'go'), '');
  await expect(chat(tab).getByText('Tide at 6 o clock')).toBeVisible();

  await say(tab, 'Run echo two >> tides.log; sleep 1000');
  await expect.poll(lines).toEqual(['one\ntwo\n']);
  application.electron.process().kill('SIGKILL');
  await application.start();
  const next = await application.page('/');
  await tasks(next).getByRole('button').first().click();
  await expect(chat(next).getByText(/may have been done in part/)).toBeVisible();
  expect(lines()).toEqual(['one\ntwo\n']);
});

test('files go both ways, and a folder is deployed', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');

  await say(tab, 'Write my-site/index.html: <h1>Harbour</h1>');
  await expect(chat(tab).getByText(/I wrote \d+ bytes/)).toBeVisible();
  await say(tab, 'Take my-site/index.html');
  await expect(chat(tab).getByText(/now, 16 bytes/)).toBeVisible();
  await say(tab, 'Deploy my-site');
  await expect(chat(tab).getByText(/is deployed/)).toBeVisible();
  await say(tab, 'Send me files');
  await expect(chat(tab).getByText('These are on your machine now')).toBeVisible();
  const [readme = ''] = globSync(join(application.home, '.*/**/photos/harbour/readme.txt'));
  expect(readFileSync(readme, 'utf8')).toContain('Low tide');
});
