import { fileBridge } from '#contract/bridge/file.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { chat, composer, say } from '#testing/chat-page.ts';
import { findBarriers } from '#testing/barriers.ts';
import { expect, test } from '#testing/tab-test.ts';

test('the panel follows the agent, leaves the keyboard to the user, and stays closed once it was closed', async ({
  page,
  service,
  shell: _shell,
}) => {
  const { feed } = service.cloud;
  const question = { msg_type: MessageType.User, msg_content: 'When is high tide?' };
  const { chat_id: chatId } = service.addChat({ chat_status: ChatStatus.Generating }, [question]);
  /** The agent begins a call; what is answered writes it on, or completes it. */
  const begin = (name: string) => {
    const message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
    const call = { tool_call_id: `${message.msg_id}`, tool_call_name: name, tool_type: undefined };
    const stateOf = (args: string, tool_call_status: ToolCallStatus) => ({
      ...message,
      tool_call: { ...call, tool_call_args: args, tool_call_status },
      timestamp: feed.chats.now(),
    });
    return {
      write: (args: string) => feed.chunk(stateOf(args, ToolCallStatus.Start), 0, false),
      finish: (args: object) => feed.complete(stateOf(JSON.stringify(args), ToolCallStatus.Finished)),
    };
  };
  await page.goto(`/chat?id=${chatId}`);
  const panel = page.getByRole('complementary', { name: "Orbisk's Window" });
  const tab = (name: string) => panel.getByRole('tab', { name });
  await expect(chat(page).getByText('When is high tide?')).toBeVisible();
  await expect(panel).toBeHidden();

  // A file shows as far as it has come, and somebody goes on writing meanwhile.
  await composer(page).click();
  await page.keyboard.type('and the');
  const file = begin('Write');
  file.write('{"file_path":"tides.ts","content":"const high = ');
  await expect(panel.getByText('const high =')).toBeVisible();
  await page.keyboard.type(' ferry?');
  await expect(composer(page)).toHaveText('and the ferry?');

  // Half a command is none: until it is whole, the step before stays.
  file.finish({ file_path: 'tides.ts', content: 'const high = 12;' });
  const command = begin('Bash');
  command.write('{"command":"rm -r');
  await expect(chat(page).getByText('Ongoing Command Line Execution')).toBeVisible();
  await expect(panel.getByText('const high = 12;')).toBeVisible();
  command.finish({ command: 'rm -rf build' });
  await expect(panel.getByText('rm -rf build').last()).toBeVisible();

  // An older step stays, as does the focus, while the agent goes on.
  const step = chat(page).getByRole('button', { name: /tides\.ts/ });
  await step.press('Enter');
  await expect(tab('File Writing')).toHaveAttribute('aria-selected', 'true');
  begin('Bash').finish({ command: 'ls docs' });
  await expect(chat(page).getByText('ls docs')).toBeVisible();
  await expect(panel.getByText('const high = 12;')).toBeVisible();
  await expect(step).toBeFocused();
  expect(await findBarriers(page, '#kvd-studio')).toEqual([]);

  await tab('File Writing').press('ArrowRight');
  await expect(tab('Current Process')).toBeFocused();
  await expect(panel.getByText('ls docs').last()).toBeVisible();

  await panel.getByRole('button', { name: 'Close the workspace panel' }).click();
  begin('Bash').finish({ command: 'ls src' });
  await expect(chat(page).getByText('ls src')).toBeVisible();
  await expect(panel).toBeHidden();
  await page.getByRole('button', { name: 'Open the workspace panel' }).press('Enter');
  await expect(panel.getByText('ls src').last()).toBeVisible();
});

test('a page that the agent begins opens the panel, also when the task was opened while it ran', async ({
  page,
  service,
  shell: _shell,
}) => {
  const { feed } = service.cloud;
  const question = { msg_type: MessageType.User, msg_content: 'Make me a page about the tides' };
  const { chat_id: chatId } = service.addChat({ chat_status: ChatStatus.Generating }, [question]);
  await page.goto(`/chat?id=${chatId}`);
  await expect(chat(page).getByText(question.msg_content)).toBeVisible();
  const message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
  feed.chunk({ ...message, msg_content: 'Here it is:\n\n```html\n<h1>High tide' }, 0, false);
  const panel = page.getByRole('complementary', { name: "Orbisk's Window" });
  await expect(panel.getByText('<h1>High tide')).toBeVisible();
});

test('“View all files” leads to what a task has brought, also when nothing of it came into its folder', async ({
  page,
  shell,
}) => {
  shell.answer(fileBridge, {
    list: () => ({ success: true, items: [], duration: 0 }),
    resolvePaths: (_caller, { paths }) => ({
      success: true,
      duration: 0,
      paths,
      exists: paths.map((path) => !path.endsWith('.md')),
    }),
  });
  await page.goto('/');
  await say(page, 'Make a report');
  await chat(page).getByRole('button', { name: 'View all files' }).click();
  await expect(page.getByRole('treeitem', { name: 'weekend-plan.md' })).toBeVisible();
});

test('a user who opens the panel by key goes on in it, and after closing it in the chat', async ({
  page,
  shell: _shell,
  service,
}) => {
  const { chat_id: id } = service.addChat({}, [{ msg_type: MessageType.User, msg_content: 'Tides?' }]);
  await page.goto(`/chat?id=${id}`);
  // It takes the keys when a task opens.
  await expect(composer(page)).toBeFocused();
  const open = page.getByRole('button', { name: 'Open the workspace panel' });
  await open.press('Enter');
  const close = page.getByRole('button', { name: 'Close the workspace panel' });
  await expect(close).toBeFocused();
  await close.press('Enter');
  await expect(open).toBeFocused();
});
