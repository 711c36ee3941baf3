import { createSelector } from '@reduxjs/toolkit';
import { appStore } from '#pages/core/store/app-store.ts';
import type { AppState } from '#pages/core/store/state.ts';
import type { ChatRecord } from '../history/history-slice.ts';

/** The top chat of the family that a chat belongs to. */
export const rootOf = ({ chat_id, parent_chat_id }: Pick<ChatRecord, 'chat_id' | 'parent_chat_id'>): number =>
  parent_chat_id || chat_id;

/** The root of the open chat's family; nothing on the home page. */
export function selectOpenRoot({ history }: AppState): number | null {
  const { currentChatId: chat_id, chatHistoryMap } = history;
  // The record of a chat that has just begun may hold only its status yet.
  return chat_id && rootOf({ ...chatHistoryMap[chat_id], chat_id });
}

/** Whether this page shows the chat, or another one of its family. */
export function isOfOpenTask(chatId: number): boolean {
  const state = appStore.getState();
  const { chatHistoryMap, currentChatId } = state.history;
  const openRoot = selectOpenRoot(state);
  if (!currentChatId || chatId === currentChatId) return chatId === currentChatId;
  const chat = chatHistoryMap[chatId];
  // A new run of a scheduled task has no record here yet.
  const mayBeRun = !chat?.chat_id && Boolean(chatHistoryMap[openRoot ?? 0]?.is_cron_chat);
  return mayBeRun || (chat !== undefined && (chat.parent_chat_id || chatId) === openRoot);
}

/** Each family once, under its root, newest first. A family whose root is not loaded yet has no row. */
export const selectTaskFamilies = createSelector([({ history }: AppState) => history.chatHistoryMap], (chats) =>
  [...new Set(Object.values(chats).map(rootOf))]
    .map((root) => chats[root])
    .filter((chat): chat is ChatRecord => Boolean(chat?.chat_id))
    .toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0)),
);
