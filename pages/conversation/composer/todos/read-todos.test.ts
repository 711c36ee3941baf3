import { expect, test } from 'vitest';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { readTodos } from './read-todos.ts';

const { TodoWrite, TodoUpdate } = ToolType;
const todo = (id: number, status: string) => ({ id: String(id), content: `Task ${id}`, status });

function chatOf(...calls: [type: ToolType, args: object, status?: ToolCallStatus, result?: string][]): ChatMessage[] {
  return calls.map(([tool_type, args, tool_call_status = ToolCallStatus.Finished, result], timestamp) => ({
    msg_id: timestamp,
    msg_type: MessageType.Agent,
    msg_content: '',
    timestamp,
    tool_call: {
      tool_call_id: String(timestamp),
      tool_call_name: '',
      tool_type,
      tool_call_status,
      tool_call_args: JSON.stringify(args),
      tool_call_result_data: result,
    },
  }));
}

const first = [todo(1, 'in_progress'), todo(2, 'pending')];
const cases: Record<string, [messages: ChatMessage[], list: string]> = {
  'a list that is still being written is none yet': [chatOf([TodoWrite, { todos: first }, ToolCallStatus.Start]), ''],
  'changes keep the order, and what is new comes last': [
    chatOf(
      [TodoWrite, { todos: first }],
      [TodoUpdate, { todos: [todo(3, 'pending'), { id: 1, status: 'completed' }] }],
    ),
    'Task 1 completed, Task 2 pending, Task 3 pending',
  ],
  'a new list takes the place of the old one and its changes': [
    chatOf(
      [TodoWrite, { todos: first }],
      [TodoUpdate, { todos: [todo(2, 'completed')] }],
      [TodoWrite, { data: first }],
    ),
    'Task 1 in_progress, Task 2 pending',
  ],
  'the result counts before the arguments, if it is a record': [
    chatOf([TodoWrite, { todos: first }, ToolCallStatus.Finished, JSON.stringify({ data: [todo(9, 'pending')] })]),
    'Task 9 pending',
  ],
  'a result that is plain text leaves the arguments': [
    chatOf([TodoWrite, { todos: first }, ToolCallStatus.Finished, 'Todos have been modified']),
    'Task 1 in_progress, Task 2 pending',
  ],
  'what is no list is none': [chatOf([TodoWrite, { todos: 'later' }]), ''],
  'entries without ids stay apart': [
    chatOf([TodoWrite, { todos: [{ content: 'a' }, { content: 'b' }] }], [TodoUpdate, { todos: [todo(1, 'pending')] }]),
    'a undefined, b undefined, Task 1 pending',
  ],
};

for (const [name, [messages, list]] of Object.entries(cases)) {
  test(name, () => {
    expect(
      readTodos(messages)
        .map(({ content, status }) => `${String(content)} ${String(status)}`)
        .join(', '),
    ).toBe(list);
  });
}
