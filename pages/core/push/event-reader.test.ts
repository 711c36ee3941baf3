import { expect, test } from 'vitest';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { EventReader, type TextPart } from './event-reader.ts';
import { EventTexts } from './event-texts.ts';

const sample = 'Höhe "4 m" \\ “mean” 🌊\n| a | b |\t\u0000\uFEFF\uD83C ';
const long = sample.repeat(400);
const bytesOf = (event: unknown) => new TextEncoder().encode(JSON.stringify(event));
const chunkOf = (msg_id: number, msg_content: string, thinking_content = '', chat_id = 1) => ({
  type: 5,
  chat_id,
  chat_message_chunk: { msg_id, thinking_content, msg_content, timestamp: msg_content.length ** msg_id },
});

/** The worker's reader and the page's end, with what went from one to the other. */
function openChannel() {
  const reader = new EventReader();
  const texts = new EventTexts();
  const sent: (readonly TextPart[])[] = [];
  const read = (payload: Uint8Array): AgentEvent | undefined => {
    const news = structuredClone(reader.read(payload, (chat) => chat === 1));
    if (news) sent.push(news.texts);
    return news && texts.complete(news);
  };
  return { read, sent };
}

test('the page gets what JSON.parse reads, however texts grow, change and take turns', () => {
  const { read } = openChannel();
  const events = [
    chunkOf(1, ''),
    chunkOf(1, long),
    chunkOf(1, `${long}\\`),
    chunkOf(1, `${long}\\"`),
    chunkOf(2, `\uFEFF${long}`, long),
    chunkOf(1, `${long}\\"more ${sample}`),
    chunkOf(2, `\uFEFF${long} and more`, `${long}!`),
    // Taken back, and written anew in the middle.
    chunkOf(1, long.slice(0, -40)),
    chunkOf(1, `${long.slice(0, 5000)}?${long.slice(5001)}`),
    { type: 2, chat_message: { msg_content: long, attachments: [{ file: { file_name: `${long}.md` } }] } },
    { type: 2, chat_message: { [long]: long } },
    chunkOf(1, 'short'),
  ];
  for (const event of events) expect(read(bytesOf(event))).toEqual(event);
});

test('fields without a value are left out', () => {
  const { read } = openChannel();
  for (const msg_content of ['short', long]) {
    const event = { type: 2, chat_message: { msg_content, attachments: null, tool_call: { tool_call_args: null } } };
    expect(read(bytesOf(event))).toStrictEqual({ type: 2, chat_message: { msg_content, tool_call: {} } });
  }
});

test('of twenty answers that grow in turns each is sent once', () => {
  const { read, sent } = openChannel();
  for (const more of ['', ' and', ' and more']) {
    for (let id = 1; id <= 20; id += 1) read(bytesOf(chunkOf(id, `${id}${long}${more}`)));
  }
  expect(sent.slice(20).flatMap((texts) => texts.map(({ added }) => added))).toEqual([
    ...Array.from({ length: 20 }, () => ' and'),
    ...Array.from({ length: 20 }, () => ' more'),
  ]);
});

test('what is written in a chat that nobody follows stays unread, its complete messages come', () => {
  const { read } = openChannel();
  expect(read(bytesOf(chunkOf(1, long, '', 2)))).toBeUndefined();
  const complete = { type: 2, chat_id: 2, chat_message: { msg_content: long } };
  expect(read(bytesOf(complete))).toEqual(complete);
});

test('what is cut off is no event, and is forgotten', () => {
  const { read } = openChannel();
  const event = { chat_message: { msg_content: long } };
  const whole = bytesOf(event);
  for (const length of [whole.length - 1, whole.length - 3, whole.length >> 1])
    expect(() => read(whole.subarray(0, length))).toThrow(SyntaxError);
  expect(read(whole)).toEqual(event);
});
