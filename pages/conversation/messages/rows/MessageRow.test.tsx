import { fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { buildMessageTree } from '#pages/content/steps/message-tree.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { MessageRow } from './MessageRow.tsx';

const step = (tool_type: ToolType, tool_call_name: string, args: object): ChatMessage => ({
  msg_id: 1,
  msg_type: MessageType.Agent,
  msg_content: '',
  timestamp: 1,
  tool_call: {
    tool_call_id: 'a',
    tool_call_name,
    tool_type,
    tool_call_args: JSON.stringify(args),
    tool_call_status: ToolCallStatus.Finished,
  },
});
const subAgent = step(ToolType.NameBasedToolType, 'inner.basic.Task.v1', { subagent_type: 'Pilot' });

const rowOf = (messages: readonly ChatMessage[], onClickMessage?: (message: ChatMessage) => void) => {
  const [message] = buildMessageTree(messages).messages;
  return (
    <Provider store={appStore}>
      <ChatIdProvider chatId={7} hasPanel>
        {message && <MessageRow message={message} onClickMessage={onClickMessage} language="en" />}
      </ChatIdProvider>
    </Provider>
  );
};

beforeEach(() => void openPage(new ScriptedShell().globals()));

function draw(...messages: ChatMessage[]) {
  const onClickMessage = vi.fn<(message: ChatMessage) => void>();
  render(rowOf(messages, onClickMessage));
  return onClickMessage;
}

test.each([
  ['a sub-agent', subAgent, 'Pilot'],
  ['another agent', step(ToolType.Think, 'think', {}), /^Completed/],
  [
    'pages that were read',
    step(ToolType.ExtractContentFromWebsites, 'extract_content_from_websites', {
      tasks: [{ url: 'https://a.example' }, { url: 'https://b.example' }],
    }),
    'https://b.example',
  ],
])('the step of %s opens what came of it', (_name, message, name) => {
  const onClickMessage = draw(message);
  fireEvent.click(screen.getByRole('button', { name }));
  expect(onClickMessage.mock.calls.map(([{ msg_id: id }]) => id)).toEqual([1]);
});

test("a click on a sub-agent's name folds its steps, and unfolds them; before the first there is nothing to fold", () => {
  const { rerender } = render(rowOf([subAgent], vi.fn()));
  const name = screen.getByText('Pilot');
  fireEvent.click(name);
  rerender(
    rowOf([subAgent, { ...step(ToolType.Bash, 'bash', { command: 'ls' }), msg_id: 2, parent_msg_id: 1 }], vi.fn()),
  );
  const isFolded = () => screen.getByText('ls').closest('[inert]') !== null;
  expect(isFolded()).toBe(false);
  fireEvent.click(name);
  expect(isFolded()).toBe(true);
  fireEvent.click(name);
  expect(isFolded()).toBe(false);
});

test('whoever selects words of a text opens nothing; a click on it opens its step', async () => {
  const onClickMessage = draw({ ...step(ToolType.Bash, 'bash', { command: 'ls' }), msg_content: 'I look around.' });
  const text = await screen.findByText('I look around.');
  getSelection()?.selectAllChildren(text);
  fireEvent.click(text);
  expect(onClickMessage).not.toHaveBeenCalled();
  getSelection()?.removeAllRanges();
  fireEvent.click(text);
  expect(onClickMessage).toHaveBeenCalledOnce();
});

test('a picture in a text opens large, and neither it nor a click there opens the step', async () => {
  const text = '![Dot](data:image/gif;base64,R0lGODlhAQABAAAAACw=)';
  const onClickMessage = draw({ ...step(ToolType.Bash, 'bash', { command: 'ls' }), msg_content: text });
  fireEvent.click(await screen.findByRole('img', { name: 'Dot' }));
  const large = await screen.findByRole('dialog');
  fireEvent.click(large.querySelector('img')!);
  expect(onClickMessage).not.toHaveBeenCalled();
});

test('the newest step of a sub-agent is in view, unless an earlier one is read', async () => {
  const steps = (count: number) => [
    subAgent,
    ...Array.from({ length: count }, (_, index) => ({
      ...step(ToolType.Bash, 'bash', { command: `ls ${index}` }),
      msg_id: index + 2,
      parent_msg_id: 1,
    })),
  ];
  const { rerender } = render(rowOf(steps(20)));
  const box = screen.getByText('ls 0').closest<HTMLElement>('[class*="scrolling"]')!;
  const rest = () => box.scrollHeight - box.clientHeight - box.scrollTop;
  await expect.poll(rest).toBeLessThan(1);
  rerender(rowOf(steps(25)));
  await expect.poll(rest).toBeLessThan(1);

  box.scrollTop = 40;
  await new Promise((resolve) => box.addEventListener('scroll', resolve, { once: true }));
  rerender(rowOf(steps(30)));
  await screen.findByText('ls 29');
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
  expect(box.scrollTop).toBe(40);
});
