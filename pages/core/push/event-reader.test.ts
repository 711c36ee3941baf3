import { expect, test } from 'vitest';
import { EventReader } from './event-reader.ts';

const sample = 'Höhe "4 m" \\ “mean” 🌊\n| a | b |\t\u0000\uFEFF\uD83C ';
const long = sample.repeat(400);
const bytesOf = (event: unknown) => new TextEncoder().encode(JSON.stringify(event));

test('reads what JSON.parse reads, however texts grow, change and take turns', () => {
  const reader = new EventReader();
  const chunkOf = (msg_id: number, msg_content: string, thinking_content = '') => ({
    type: 5,
    chat_message_chunk: { msg_id, thinking_content, msg_content, timestamp: msg_content.length ** msg_id },
  });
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
    chunkOf(1, 'short'),
  ];
  for (const event of events) expect(reader.read(bytesOf(event))).toEqual(event);
});

test('what is cut off is no event, and is forgotten', () => {
  const reader = new EventReader();
  const event = { chat_message: { msg_content: long } };
  const whole = bytesOf(event);
  for (const length of [whole.length - 1, whole.length - 3, whole.length >> 1])
    expect(() => reader.read(whole.subarray(0, length))).toThrow(SyntaxError);
  expect(reader.read(whole)).toEqual(event);
});
