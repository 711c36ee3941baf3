import type { Page } from '@playwright/test';
import { MessageType } from '#contract/records/message.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { INSTANT } from '#service/start-service.ts';
import { chat, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

const FORM = `<genui-form-wizard title="Trip"><genui-form-page>
<genui-input name="Town"></genui-input><genui-input name="Wishes"></genui-input><genui-input name="db_passwordAgain"></genui-input>
</genui-form-page></genui-form-wizard>`;

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

/** All that the page keeps on the disk, as far as this is about text. */
const written = (page: Page) =>
  page.evaluate(() => JSON.stringify([Object.entries(localStorage), Object.entries(sessionStorage)]));

async function openSettings(page: Page, tab: string) {
  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Project Settings' }).click();
  await page.getByRole('dialog', { name: 'Project Settings' }).getByRole('button', { name: tab }).click();
}

test.beforeEach(({ service, shell: _shell }) => void Object.assign(service.pace, INSTANT));

test('a form keeps its answers over a reload, until the service has them', async ({ page, service }) => {
  const { chat_id: chatId } = service.addChat({ chat_title: 'Trip' }, [
    { msg_type: MessageType.User, msg_content: 'Where to?' },
    { msg_type: MessageType.Agent, msg_content: FORM },
  ]);
  await page.goto(`/chat?id=${chatId}`);
  await field(page, 'Town').fill('Galway');
  await field(page, 'db_passwordAgain').fill('mackerel');
  expect(await written(page)).not.toContain('mackerel');
  await page.reload();
  await expect(field(page, 'Town')).toHaveValue('Galway');
  await field(page, 'Wishes').fill('Fish');

  const sending = service.hold('chat/send_msg');
  await chat(page).getByRole('button', { name: 'Submit' }).click();
  await sending.arrived;
  await expect(chat(page).getByRole('button', { name: 'Submitted' })).toBeVisible();
  await page.reload();
  await expect(field(page, 'Wishes')).toHaveValue('Fish');
  await chat(page).getByRole('button', { name: 'Submit' }).click();
  await expect(chat(page).getByRole('button', { name: 'Submitted' })).toBeVisible();
  await expect.poll(() => written(page)).not.toContain('Galway');
});

test('a task gets the instructions that were saved before a reload; secrets go only with a yes', async ({
  page,
  service,
  shell,
}) => {
  let isUnsaved = false;
  shell.answer(tabBridge, {
    reportUnsaved: (_caller, isUnsavedNow) => {
      isUnsaved = isUnsavedNow;
      return { success: true };
    },
  });
  await page.goto('/');
  await openSettings(page, 'Instructions');
  await field(page, 'Instructions').fill('Answer in two sentences.');
  await expect.poll(() => isUnsaved).toBe(true);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect.poll(() => isUnsaved).toBe(false);
  await page.reload();

  await openSettings(page, 'Environment Variables');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Key Name').fill('STRIPE');
  await page.getByLabel('Key Value').fill('mackerel');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(isUnsaved).toBe(true);
  expect(await written(page)).not.toContain('mackerel');

  await say(page, 'Plan a trip');
  await expect
    .poll(() => service.cloud.chats.list({ workspaceId: 0 })[0]?.instructions_text)
    .toBe('Answer in two sentences.');
  await expect.poll(() => isUnsaved).toBe(false);
  await page.goto('/');
  await openSettings(page, 'Instructions');
  await expect(field(page, 'Instructions')).toHaveValue('');
});
