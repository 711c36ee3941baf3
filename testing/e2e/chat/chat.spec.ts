import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { chat, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

// Brings the bridge into the page.
test.beforeEach(({ shell: _shell }) => {});

test('an answer grows beneath its question, and the page stays where the user put it', async ({ page, service }) => {
  const turn = [
    { msg_type: MessageType.User, msg_content: 'And yesterday?' },
    { msg_type: MessageType.Agent, msg_content: 'High tide was at noon.\n\n'.repeat(20) },
  ];
  const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' }, [...turn, ...turn]);
  // Without a movement the question is at its place as soon as it is near it.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto(`/chat?id=${chatId}`);
  await expect(chat(page).getByText('High tide was at noon.').last()).toBeInViewport();

  await say(page, 'Write a long answer');
  const question = chat(page).getByText('Write a long answer');
  const place = async () => Math.round((await question.boundingBox())?.y ?? NaN);
  await expect.poll(place).toBeLessThan(90);
  const before = await place();
  await expect(chat(page).getByRole('table')).toBeVisible();
  expect(await place()).toBe(before);

  await expect.poll(() => service.cloud.feed.chats.find(chatId)?.chat_status).toBe(ChatStatus.Finished);
  await page.getByRole('button', { name: 'Go to the end' }).click();
  await expect(question).not.toBeInViewport();
  await expect(page.getByRole('button', { name: 'Go to the beginning' })).toBeVisible();
});

test('a task that fails says so, and can be run again', async ({ page }) => {
  await page.goto('/');
  await say(page, 'Fail');
  await expect(chat(page).getByText('Failed Web Search')).toBeVisible();
  await expect(chat(page).getByText('Task failed')).toBeVisible();
  await chat(page).getByRole('button', { name: 'Retry' }).click();
  await expect(chat(page).getByText('Task failed')).toBeHidden();
  await expect(chat(page).getByText('Failed Web Search')).toBeHidden();
});

test('a message with a mistake is sent again from that point, and can be taken back', async ({ page }) => {
  await page.goto('/');
  const sent = chat(page).getByRole('article', { name: 'You' });
  for (const [before, text] of ['Ask me a question', 'One day', 'Fail'].entries()) {
    await say(page, text);
    await expect(sent).toHaveCount(before + 1);
    await expect(chat(page).getByRole('article', { name: 'Orbisk' }).last()).toContainText(/./);
    await expect(page.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  }
  await sent.nth(1).hover();
  await sent.nth(1).getByRole('button', { name: 'Edit Message' }).click();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type('The whole weekend');
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  // The text stays after a second thought, or when the user leaves in between.
  await page.reload();
  await expect(sent.nth(1)).toContainText('The whole weekend');
  await sent.nth(1).getByRole('button', { name: 'Send' }).click();
  await page.getByRole('button', { name: 'Confirm Edit' }).click();
  await expect(page.locator('[data-composer]').getByRole('textbox')).toBeFocused();
  await expect(chat(page).getByText('I will go with “The whole weekend”')).toBeVisible();
  await expect(sent).toHaveText(['Ask me a question', 'The whole weekend']);

  await sent.nth(1).hover();
  await sent.nth(1).getByRole('button', { name: 'Restore Checkpoint' }).click();
  await page.getByRole('button', { name: 'Confirm Revert' }).click();
  await expect(sent).toHaveText(['Ask me a question']);
  await page.reload();
  await expect(sent).toHaveText(['Ask me a question']);
});
