import type { ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { type Fields, recordsOf } from '#pages/base/read-fields.ts';
import { readCallOf, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';

/** The agent's list as it stands: the last one that it wrote, with every change since. Messages come oldest first. */
export function readTodos(messages: readonly ChatMessage[]): readonly Fields[] {
  const changes: ToolCallViewData[] = [];
  let start: ToolCallViewData | undefined;
  // From the end: what lies before the last whole list is of no interest.
  for (let at = messages.length - 1; at >= 0 && !start; at -= 1) {
    const message = messages[at];
    const call = message && readCallOf(message);
    if (call?.status !== ToolCallStatus.Finished) continue;
    if (call.type === ToolType.TodoWrite) start = call;
    else if (call.type === ToolType.TodoUpdate) changes.unshift(call);
  }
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
