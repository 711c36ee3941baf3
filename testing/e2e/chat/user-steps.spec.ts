import { ChatStatus, StopBizType } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { chat, composer } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

test('only the step that the agent waits for is offered; "continue" is sent once, and leaves the composer alone', async ({
  page,
  service,
  shell: _shell,
}) => {
  const askFor = (what: string) => ({
    msg_type: MessageType.Agent,
    msg_content: `<genui-wait-user-login>Please sign in to the ${what}.</genui-wait-user-login>`,
  });
  const { chat_id: chatId } = service.addChat(
    { chat_status: ChatStatus.WaitInput, stop_biz_type: StopBizType.BrowserAgentSensitiveScene },
    [
      { msg_type: MessageType.User, msg_content: 'Compare the shops' },
      askFor('bakery'),
      { msg_type: MessageType.User, msg_content: 'Done' },
      askFor('harbour shop'),
    ],
  );
  await page.goto(`/chat?id=${chatId}`);
  await expect(chat(page).getByText('Please sign in to the harbour shop.')).toBeVisible();
  await expect(chat(page).getByText('bakery')).toHaveCount(0);

  await composer(page).fill('By the way, ');
  await chat(page).getByRole('button', { name: 'Completed, continue' }).dblclick();
  await expect(chat(page).getByText('Please continue the task')).toBeVisible();
  await expect(chat(page).getByText('harbour shop')).toHaveCount(0);
  await expect(composer(page)).toHaveText('By the way,');
  // By then a second message would have come, too.
  await expect.poll(() => service.cloud.feed.chats.find(chatId)?.chat_status).toBe(ChatStatus.Finished);
  const sent = service.requests.filter(({ path }) => path.endsWith('send_msg'));
  expect(sent.map(({ body }) => JSON.parse(body.toString()) as object)).toMatchObject([
    { text: 'Please continue the task', chat_id: chatId, attachments: [] },
  ]);
});
