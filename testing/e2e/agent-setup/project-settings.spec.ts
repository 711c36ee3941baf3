import type { Page } from '@playwright/test';
import { authBridge } from '#contract/bridge/auth.ts';
import { MessageType } from '#contract/records/message.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat, openAsked, say } from '#testing/chat-page.ts';
import { INSTANT } from '#service/start-service.ts';
import { expect, test } from '#testing/tab-test.ts';

const settings = (page: Page) => page.getByRole('dialog', { name: 'Project Settings' });

async function openSettings(page: Page, tab?: string) {
  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'Project Settings' }).click();
  if (tab) await settings(page).getByRole('button', { name: tab }).click();
}

async function closeSettings(page: Page) {
  // One above it would take the key.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(settings(page)).toBeHidden();
}

async function expectNoBarrier(page: Page) {
  for (const colorScheme of ['dark', 'light'] as const) {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
  }
}

test.beforeEach(({ shell, service }) => {
  Object.assign(service.pace, INSTANT);
  shell.answer(authBridge, {
    supabaseOAuth: (_caller, { authUrl }) => {
      const state = new URL(authUrl).searchParams.get('state') ?? '';
      return { success: true, code: service.cloud.supabase.issueCode(), state };
    },
  });
});

test('what is set up for the coming chat belongs to that chat alone', async ({ page, service }) => {
  const chats = () => service.cloud.chats.list({ workspaceId: 0 });
  await page.goto('/');
  await openSettings(page);
  await settings(page).getByRole('textbox', { name: 'Instructions' }).fill('Answer in two sentences.');
  // Text that isn't saved yet outlives a closed dialog.
  await closeSettings(page);
  await openSettings(page);
  // A chat that began before they are saved would begin without them, and the next one would get them.
  const counting = service.hold('chat/count_tokens');
  await settings(page).getByRole('button', { name: 'Save' }).click();
  await counting.arrived;
  await page.keyboard.press('Escape');
  await expect(page.getByText('Processing, please wait')).toBeVisible();
  counting.letGo();
  await expect(settings(page)).toBeHidden();

  await openSettings(page, 'Environment Variables');
  await settings(page).getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Key Name').fill('STRIPE');
  await page.getByLabel('Key Value').fill('one');
  await expectNoBarrier(page);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(settings(page).getByText('***', { exact: true })).toBeVisible();
  await closeSettings(page);

  await say(page, 'Plan a trip');
  await expect.poll(() => chats()[0]?.instructions_text).toBe('Answer in two sentences.');
  expect(chats()[0]?.backend_config?.sensitive_param).toEqual({ STRIPE: 'one' });
  await expect(page).toHaveURL(/id=\d+/);
  await openSettings(page);
  await expect(settings(page).getByRole('textbox')).toHaveValue('Answer in two sentences.');

  // Another tab has changed it meanwhile.
  const first = chats()[0]?.chat_id ?? 0;
  service.cloud.chats.update(first, { backend_config: { sensitive_param: { STRIPE: 'two', OTHER: 'kept' } } });
  await settings(page).getByRole('button', { name: 'Environment Variables' }).click();
  await expect(settings(page).getByText('OTHER')).toBeVisible();
  service.plan({ path: 'update_chat_backend_config', trouble: { status_code: 7, status_msg: 'Not now' } });
  await settings(page).getByRole('button', { name: 'Delete' }).first().click();
  const question = page.getByRole('dialog', { name: 'Delete Environment Variable' });
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Not now')).toBeVisible();
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(question).toBeHidden();
  expect(chats()[0]?.backend_config?.sensitive_param).toEqual({ OTHER: 'kept' });
  await closeSettings(page);

  // Beside an agent at work a new task gets a tab of its own.
  await expect(page.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  await page.getByRole('button', { name: 'New Task' }).click();
  await openSettings(page, 'Environment Variables');
  await expect(settings(page).getByText('OTHER')).toBeHidden();
  await closeSettings(page);
  await say(page, 'Plan another one');
  await expect.poll(() => chats().length).toBe(2);
  expect(chats()[0]?.backend_config?.sensitive_param ?? {}).toEqual({});
});

test('the agent gets a database of the user, who signs in for it on the way', async ({ page, service }) => {
  await page.goto('/');
  await say(page, 'Ask for a database');
  // The dialog comes by itself, and the sign-in only when the user wants it.
  const dialog = page.getByRole('dialog', { name: 'Connect to a Supabase Project' });
  await dialog.getByRole('button', { name: 'Connect your Supabase account' }).click();
  await expect(dialog.getByRole('button', { name: 'Ferry times' })).toHaveAttribute('aria-pressed', 'true');
  await expectNoBarrier(page);
  await dialog.getByRole('button', { name: 'Supabase Organization: Harbour Lab' }).click();
  await page.getByRole('menuitem', { name: 'Robin Reed' }).click();
  await expect(dialog.getByRole('button', { name: 'Boats' })).toHaveAttribute('aria-pressed', 'true');
  await dialog.getByRole('button', { name: 'Connect', exact: true }).click();
  await expect(chat(page).getByText('The boats live in Boats now.')).toBeVisible();

  await openSettings(page, 'Supabase');
  await expect(settings(page).getByText('Project: Boats')).toBeVisible();
  await settings(page).getByRole('button', { name: 'Disconnect' }).click();
  await page.getByRole('dialog', { name: 'Disconnect' }).getByRole('button', { name: 'Disconnect' }).click();
  await settings(page).getByRole('button', { name: 'Connect' }).click();
  await page.getByRole('menuitem', { name: 'Harbour Lab' }).click();
  await page.getByRole('menuitem', { name: 'Ferry times' }).click();
  await expect(settings(page).getByText('Project: Ferry times')).toBeVisible();
  expect(service.cloud.chats.list({ workspaceId: 0 })[0]?.backend_config?.supabase_config?.project_name).toBe(
    'Ferry times',
  );

  await settings(page).getByRole('button', { name: 'Manage' }).click();
  await expect(page.getByRole('dialog', { name: 'Supabase Integration' }).getByText('Old tides')).toBeVisible();
  await expectNoBarrier(page);
});

test('keys go to the chat that they were asked for, and the user stays where they are', async ({ page, service }) => {
  const messages = [{ msg_type: MessageType.User, msg_content: 'Where to?' }];
  const other = service.addChat({ chat_title: 'Trip' }, messages);
  await page.goto('/');
  await say(page, 'Ask for secrets');
  const dialog = await openAsked(page, 'Set Secret', 'Get Secrets');
  await dialog.getByLabel('TIDES_API_KEY').fill('key of mine');
  const asking = Number(new URL(page.url()).searchParams.get('id'));

  // As a clicked notification does.
  const path = `/chat?id=${other.chat_id}`;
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
