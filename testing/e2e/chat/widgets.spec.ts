import { MessageType } from '#contract/records/message.ts';
import { expect, test } from '#testing/application.ts';
import { chat, task } from '#testing/chat-page.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

const DIAGRAM =
  '```mermaid\nflowchart LR\n  A[Harbour] --> B{Rain?}\n  B -->|yes| C[Museum]\n  B -->|no| D[Beach]\n```';

test('a diagram is drawn, and a form is answered once and for all', async ({ application }) => {
  application.signIn();
  const { chat_id: chatId } = application.service.addChat({ chat_title: 'Trip' }, [
    { msg_type: MessageType.User, msg_content: 'Where to?' },
    { msg_type: MessageType.Agent, msg_content: DIAGRAM },
  ]);
  await application.start();
  const page = await application.page('/');
  await task(page, 'Trip').click();
  await expect(chat(page).getByRole('img', { name: 'Diagram' })).toBeVisible({ timeout: LONG_PATIENCE });

  await page.getByRole('textbox').fill('Ask with a form');
  await page.keyboard.press('Enter');
  await chat(page).getByRole('radio', { name: 'Summer' }).click();
  await chat(page).getByRole('button', { name: 'Next' }).click();
  await chat(page).getByRole('checkbox', { name: 'Fish market' }).click();
  await chat(page).getByRole('button', { name: 'Submit' }).click();
  await expect(chat(page).getByRole('button', { name: 'Submitted' })).toBeVisible();
  const sent = () => application.service.cloud.feed.chats.messages(chatId).map(({ msg_content: text }) => text);
  await expect.poll(sent).toContain('Season: Summer\nSights: Fish market, early');

  await page.reload();
  await chat(page).getByRole('button', { name: '2 / 2' }).click();
  await expect(chat(page).getByRole('checkbox', { name: 'Fish market' })).toBeChecked();
  await expect(chat(page).getByRole('button', { name: 'Submitted' })).toBeVisible();
});
