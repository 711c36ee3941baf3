import { createSelector } from '@reduxjs/toolkit';
import { type FamilySession, ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState, ChatRecord } from '#pages/core/store/state.ts';

const selectLastMessage = createSelector([({ history }: AppState) => history.chatMessageHistory], (messages) =>
  messages.reduce<ChatMessage | undefined>((last, message) => {
    return last && (last.timestamp || 0) >= (message.timestamp || 0) ? last : message;
  }, undefined),
);

/** The sessions of a chat that has no family. */
const selectOwnSession = createSelector(
  [({ history }: AppState) => history.chatHistoryMap[history.currentChatId ?? 0]],
  (chat) => (chat ? [sessionOf(chat)] : []),
);

const sessionOf = (chat: ChatRecord): FamilySession => ({
  chat_id: chat.chat_id,
  chat_status: chat.chat_status ?? ChatStatus.Generating,
  chat_title: chat.chat_title ?? '',
  create_timestamp: chat.create_timestamp,
  parent_chat_id: chat.parent_chat_id,
  shown: true,
  selected: true,
});

const selectChatHistory = createSelector(
  [({ history }: AppState) => history, selectLastMessage, selectOwnSession],
  (history, lastMessage, ownSession) => {
    const { chatHistoryMap, chatMessageHistory, currentChatId } = history;
    const currentChat = chatHistoryMap[currentChatId ?? 0];
    const currentParentChat = chatHistoryMap[currentChat?.parent_chat_id ?? 0];
    return {
      ...history,
      currentChat,
      currentParentChat,
      currentParentChatId: currentParentChat?.chat_id,
      currentParentChats: currentParentChat?.family_chats ?? currentChat?.family_chats ?? ownSession,
      lastMessage,
      isCurrentEmpty: chatMessageHistory.length === 0,
    };
  },
);

/** The `history` slice with the open chat, its parent and its family: for screens that need much of it. */
export const useChatHistory = () => useAppSelector(selectChatHistory);
