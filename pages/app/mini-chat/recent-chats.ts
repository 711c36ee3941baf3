import type { HistoryState } from '#pages/chat/history/history-slice.ts';

const SHOWN = 3;

export interface RecentChat {
  readonly id: number;
  readonly title: string;
}

/** The newest tasks, each by its first chat. */
export function recentChats(chats: HistoryState['chatHistoryMap'], untitled: string): RecentChat[] {
  const parentIds = new Set(Object.values(chats).map((chat) => chat.parent_chat_id || chat.chat_id));
  return [...parentIds]
    .flatMap((id) => (id && id > 0 && chats[id] ? [chats[id]] : []))
    .toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0))
    .slice(0, SHOWN)
    .map((chat) => ({ id: chat.chat_id, title: chat.chat_title || untitled }));
}
