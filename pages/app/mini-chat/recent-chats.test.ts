import { expect, test } from 'vitest';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { recentChats } from './recent-chats.ts';

test('the three newest tasks are offered, each once and by its first chat', () => {
  const chat = (chat_id: number, create_timestamp: number, more: Partial<ChatRecord> = {}) =>
    [chat_id, { chat_id, chat_title: `Task ${chat_id}`, create_timestamp, ...more }] as const;
  const chats = Object.fromEntries([
    chat(1, 50),
    chat(2, 90, { parent_chat_id: 1 }),
    chat(3, 70, { chat_title: '' }),
    chat(4, 80, { parent_chat_id: 99 }),
    chat(5, 60),
    chat(6, 10),
    chat(-7, 100),
  ]) as Record<number, ChatRecord>;
  expect(recentChats(chats, 'Untitled').map(({ title }) => title)).toEqual(['Untitled', 'Task 5', 'Task 1']);
});
