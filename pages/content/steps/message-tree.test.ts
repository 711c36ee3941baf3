import { describe, expect, test } from 'vitest';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { buildMessageTree, type MessageNode } from './message-tree.ts';

type Fields = Partial<ChatMessage>;

const message = (msg_id: number, parent_msg_id?: number, fields: Fields = {}): ChatMessage => ({
  msg_id,
  parent_msg_id,
  msg_type: MessageType.Agent,
  msg_content: `text ${msg_id}`,
  timestamp: msg_id,
  ...fields,
});
const calls = (tool_type: ToolType | undefined, start_at?: number): Fields => ({
  msg_content: '',
  tool_call: { tool_call_id: '1', tool_call_name: tool_type ? '' : 'unheard_of', tool_type, start_at },
});

/** "1(2 3)" for a message 1 with the steps 2 and 3. */
const shape = (nodes: readonly MessageNode[]): string =>
  nodes.map(({ msg_id: id, children }) => `${id}${children.length ? `(${shape(children)})` : ''}`).join(' ');

const cases: [name: string, messages: ChatMessage[], expected: string][] = [
  ['nothing', [], ''],
  ['a parent that is not there', [message(1, 99)], '1'],
  [
    'an agent stands beside its caller and keeps its steps',
    [message(1), message(2, 1, calls(ToolType.Executor)), message(3, 2)],
    '1 2(3)',
  ],
  [
    'a wrapper without a type is skipped',
    [message(1, undefined, calls(ToolType.Bash)), message(2, 1, calls(undefined)), message(3, 2)],
    '1(2 3)',
  ],
  [
    'but not below a list of research tasks',
    [message(1, undefined, calls(ToolType.DeepResearchTasks)), message(2, 1, calls(undefined)), message(3, 2)],
    '1(2(3))',
  ],
  [
    'an empty message gives its steps to its parent',
    [message(1), message(2, 1, { msg_content: '' }), message(3, 2)],
    '1(3)',
  ],
  ['a tool step leaves the text that it followed', [message(1), message(2, 1, calls(ToolType.Bash))], '1 2'],
  [
    'steps are in the order in which they started',
    [message(1, undefined, calls(ToolType.Bash, 9)), message(2), message(3, undefined, calls(ToolType.Bash, 9))],
    '2 1 3',
  ],
  ['messages in a circle are left out', [message(1, 2), message(2, 1), message(3)], '3'],
];

describe('the tree of a chat', () => {
  test.each(cases)('%s', (_name, messages, expected) => {
    const { messages: top, messageMap } = buildMessageTree(messages);
    expect(shape(top)).toBe(expected);
    expect(messageMap.size).toBe(messages.length);
  });

  test('what is on its way stays below what was there, by whichever clock', () => {
    const own = (msg_id: number, timestamp: number) =>
      message(msg_id, undefined, { timestamp, msg_type: MessageType.User });
    const { messages } = buildMessageTree([
      own(1, 900),
      message(3, undefined, { timestamp: 940 }),
      own(700, 700),
      own(800, 800),
      message(2, undefined, { timestamp: 950 }),
    ]);
    expect(messages.map(({ msg_id: id }) => id)).toEqual([1, 3, 700, 800, 2]);
  });

  test('nothing lies deeper than two levels', () => {
    const chain = Array.from({ length: 6 }, (_, index) => message(index + 1, index || undefined, calls(ToolType.Bash)));
    const { messageMap } = buildMessageTree(chain);
    expect(Math.max(...[...messageMap.values()].map(({ level }) => level))).toBe(2);
  });

  test('what has not changed stays the same object, so that its row is not drawn again', () => {
    const messages = [message(1), message(2, 1), message(3), message(4, 3)];
    const before = buildMessageTree(messages);
    const after = buildMessageTree(messages.with(3, message(4, 3, { msg_content: 'more' })), before);
    expect(after.messages[0]).toBe(before.messages[0]);
    expect(after.messages[1]).not.toBe(before.messages[1]);
  });
});
