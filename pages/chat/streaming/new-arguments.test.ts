import { expect, test } from 'vitest';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { EventReader } from '#pages/core/push/event-reader.ts';
import { EventTexts } from '#pages/core/push/event-texts.ts';
import { newArguments } from './new-arguments.ts';

/** The calls as the page gets them, over one connection. */
function receive(pushed: readonly string[]): ToolCall[] {
  const reader = new EventReader();
  const texts = new EventTexts();
  return pushed.map((tool_call_args) => {
    const tool_calls = [{ tool_call_id: 'a', tool_call_name: 'Write', tool_call_args }];
    const event = { type: 5, chat_message_chunk: { msg_id: 1, msg_content: '', timestamp: 1, tool_calls } };
    const read = reader.read(new TextEncoder().encode(JSON.stringify(event)), () => true);
    const { chat_message_chunk: chunk } = read ? texts.complete(read) : ({} as AgentEvent);
    return chunk?.tool_calls?.[0] as ToolCall;
  });
}

test('a reader that looks now and then gets each part of a growing file once', () => {
  const file = Array.from({ length: 20_000 }, (_, line) => `line ${line}\n`).join('');
  const states = Array.from({ length: 90 }, (_, chunk) => file.slice(0, 2000 * (chunk + 1)));
  // In the middle the connection is lost, and the next one begins with the whole text.
  const calls = [...receive(states.slice(0, 50)), ...receive(states.slice(50))];
  for (const every of [1, 3, 17]) {
    const seen = calls.filter((_, index) => index % every === 0 || index === calls.length - 1);
    const parts = seen.map((call, index) => newArguments(call, seen[index - 1]));
    expect(parts.filter(({ isAnew }) => isAnew)).toHaveLength(1);
    expect(parts.map(({ text }) => text).join('')).toBe(states.at(-1));
  }
});

test('a text that was written anew takes the place of the old one', () => {
  const long = 'a'.repeat(9000);
  const [first, second] = receive([`${long}b`, `${long}c`]) as [ToolCall, ToolCall];
  expect(newArguments(second, first)).toEqual({ text: `${long}c`, isAnew: true });
});
