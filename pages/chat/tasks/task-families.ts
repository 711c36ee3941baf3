import { createSelector } from '@reduxjs/toolkit';
import type { AppState } from '#pages/core/store/state.ts';
import type { ChatRecord } from '../history/history-slice.ts';

/** The top chat of the family that a chat belongs to. */
export const rootOf = ({ chat_id, parent_chat_id }: Pick<ChatRecord, 'chat_id' | 'parent_chat_id'>): number =>
  parent_chat_id || chat_id;

/** The root of the open chat's family; nothing on the home page. */
export function selectOpenRoot({ history }: AppState): number | null {
  const open = history.chatHistoryMap[history.currentChatId ?? 0];
  return open ? rootOf(open) : history.currentChatId;
}

/** Each family once, under its root, newest first. A family whose root is not loaded yet has no row. */
export const selectTaskFamilies = createSelector([({ history }: AppState) => history.chatHistoryMap], (chats) =>
  [...new Set(Object.values(chats).map(rootOf))]
    .map((root) => chats[root])
    .filter((chat): chat is ChatRecord => Boolean(chat?.chat_id))
    .toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0)),
);
