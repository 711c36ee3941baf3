import type { ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { type Fields, recordsOf } from '#pages/base/read-fields.ts';
import { readCallOf, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';

/** The agent's list as it stands: the last one that it wrote, with every change since. Messages come oldest first. */
export const readTodos = (messages: readonly ChatMessage[]) => applyCalls(todoCallsOf(messages));

/** Answers the same list until a call changes it: a text that streams changes the messages many times a second. */
export function createTodosReader(): typeof readTodos {
  let known: readonly ToolCallViewData[] = [];
  let todos: readonly Fields[] = [];
  return (messages) => {
    const calls = todoCallsOf(messages);
    if (calls.length !== known.length || calls.some((call, place) => call !== known[place])) {
      known = calls;
      todos = applyCalls(calls);
    }
    return todos;
  };
}

/** The last call that wrote a whole list, and those that changed it since. */
function todoCallsOf(messages: readonly ChatMessage[]): readonly ToolCallViewData[] {
  const calls: ToolCallViewData[] = [];
  for (const message of messages.toReversed()) {
    const call = readCallOf(message);
    if (call?.status !== ToolCallStatus.Finished) continue;
    if (call.type === ToolType.TodoWrite) return [...calls, call].toReversed();
    if (call.type === ToolType.TodoUpdate) calls.push(call);
  }
  return [];
}

function applyCalls([start, ...changes]: readonly ToolCallViewData[]): readonly Fields[] {
  const written = start ? itemsOf(start) : [];
  if (written.length === 0) return written;

  const todos = new Map(written.map((todo, place) => [keyOf(todo, place), todo]));
  for (const todo of changes.flatMap(itemsOf)) {
    const key = keyOf(todo, todos.size);
    todos.set(key, { ...todos.get(key), ...todo });
  }
  return [...todos.values()];
}

function itemsOf({ args, result }: ToolCallViewData): readonly Fields[] {
  return recordsOf(result.todos ?? result.data ?? args.todos ?? args.data);
}

/** The agent may write a list without ids. */
const keyOf = ({ id }: Fields, place: number) =>
  typeof id === 'string' || typeof id === 'number' ? String(id) : `at ${place}`;
