import {
  ChatStatus,
  type BackendConfig,
  type ChatWebsite,
  type FamilySession,
  type ServiceChat,
  type ChatType,
  type ContextStatus,
  type ModerationStatus,
  type StopBizType,
  type StorageStatus,
  type StorageType,
} from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import type { ChatDetail } from '#pages/core/api/chat.ts';
import type { ChatRecord, HistoryState } from './history-slice.ts';
import { anchorDeliverables } from './anchor-deliverables.ts';
import { byTime } from './message-list.ts';

type History = Readonly<HistoryState>;

function changeRecord(state: History, chatId: number, fields: Partial<ChatRecord>): History {
  const record = state.chatHistoryMap[chatId];
  return record ? putRecord(state, chatId, { ...record, ...fields }) : state;
}

const putRecord = (state: History, chatId: number, record: Partial<ChatRecord>): History => ({
  ...state,
  chatHistoryMap: { ...state.chatHistoryMap, [chatId]: record as ChatRecord },
});

export interface ChatStatusUpdate extends Pick<ServiceChat, 'expert_ids' | 'expert_usage_mode'> {
  chat_id: number;
  status?: ChatStatus;
  status_end_timestamp?: number;
  moderation_status?: ModerationStatus;
  stop_biz_type?: StopBizType;
  storage_status?: StorageStatus;
  storage_type?: StorageType;
  chat_type?: ChatType;
  context_status?: ContextStatus;
  chat_title?: string;
  is_cron_chat?: boolean;
}

const isPresent = ([, value]: [string, unknown]) => value !== undefined;

/** A session stands in the list of its family too, with its title and its status. */
function changeSessions(state: History, { chat_id: id, chat_title, status: chat_status }: ChatStatusUpdate): History {
  const fields = Object.fromEntries(Object.entries({ chat_title, chat_status }).filter(isPresent));
  if (Object.keys(fields).length === 0) return state;
  const change = (sessions: FamilySession[]) =>
    sessions.some(({ chat_id }) => chat_id === id)
      ? sessions.map((session) => (session.chat_id === id ? { ...session, ...fields } : session))
      : sessions;
  const chatHistoryMap = Object.fromEntries(
    Object.entries(state.chatHistoryMap).map(([key, record]) => {
      const family_chats = change(record.family_chats ?? []);
      return [key, family_chats === record.family_chats || !record.family_chats ? record : { ...record, family_chats }];
    }),
  );
  return { ...state, chatHistoryMap, currentChatTabList: change(state.currentChatTabList) };
}

/** Changes of the chats that the page knows, by their names in the `history` slice. */
export const chatRecordChanges = {
  setIsContinueLoading: (state: History, { chat_id, loading }: { chat_id: number; loading: boolean }) =>
    changeRecord(state, chat_id, { isContinueLoading: loading }),

  removeChatHistory(state: History, { chatId }: { chatId: number }): History {
    const { [chatId]: _removed, ...chatHistoryMap } = state.chatHistoryMap;
    return { ...state, chatHistoryMap };
  },

  addChatHistoryDetail(state: History, detail: Partial<ChatDetail>): History {
    const { chat, messages = [], next_cursor, family_chats } = detail;
    if (!chat?.chat_id) return state;
    const known = state.chatHistoryMap[chat.chat_id];
    const changed = putRecord(state, chat.chat_id, {
      ...known,
      ...chat,
      chat_websites: detail.chat_websites ?? known?.chat_websites ?? {},
      is_remix: messages.toSorted(byTime)[0]?.msg_type === MessageType.Remix,
      messagesNextCursor: next_cursor,
      messagesHasMore: Boolean(next_cursor),
      isLoadingMoreMessages: false,
      family_chats,
      sub_agents: chat.sub_agents ?? [],
    });
    const parentId = chat.parent_chat_id;
    if (!family_chats || !parentId || parentId === chat.chat_id) return changed;
    return putRecord(changed, parentId, { ...state.chatHistoryMap[parentId], family_chats });
  },

  setChatLoadingMoreMessages: (state: History, { chat_id, isLoading }: { chat_id: number; isLoading: boolean }) =>
    changeRecord(state, chat_id, { isLoadingMoreMessages: isLoading }),

  /** A chat that the page does not know yet gets a record of these fields only: it is not listed before it is loaded. */
  updateChatStatus(state: History, update: ChatStatusUpdate): History {
    const { chat_id: chatId, status, status_end_timestamp: end, ...others } = update;
    const fields = { chat_status: status, chat_status_end_timestamp: end, ...others };
    const record = {
      ...state.chatHistoryMap[chatId],
      ...Object.fromEntries(Object.entries(fields).filter(isPresent)),
    };
    const isGivenBack = status !== undefined && status !== ChatStatus.WaitBrowserTakeover;
    const takenOverChatId = isGivenBack && state.takenOverChatId === chatId ? null : state.takenOverChatId;
    return changeSessions(putRecord({ ...state, takenOverChatId }, chatId, record), update);
  },

  updateChatWebsitesByChatId(
    state: History,
    { chat_id: chatId, chat_websites = {} }: { chat_id: number; chat_websites?: Record<string, ChatWebsite> },
  ): History {
    const known = state.chatHistoryMap[chatId]?.chat_websites;
    const merged = Object.entries(chat_websites).map(([id, website]) => [id, { ...known?.[id], ...website }]);
    const changed = changeRecord(state, chatId, { chat_websites: Object.fromEntries(merged) });
    return chatId === state.currentChatId ? anchorDeliverables(changed) : changed;
  },

  updateChatWebsiteSettings(
    state: History,
    settings: { chat_id?: number; website_id?: number; [field: string]: unknown },
  ): History {
    const { chat_id: chatId, website_id: websiteId } = settings;
    const websites = state.chatHistoryMap[chatId ?? 0]?.chat_websites;
    if (!chatId || !websiteId || !websites) return state;
    const website = { ...websites[websiteId], ...settings } as ChatWebsite;
    return changeRecord(state, chatId, { chat_websites: { ...websites, [websiteId]: website } });
  },

  updateFamilyChat: (state: History, { chat_id, family_chats }: { chat_id: number; family_chats: FamilySession[] }) =>
    changeRecord(state, chat_id, { family_chats }),

  updateChatBackendConfig: (state: History, payload: { chat_id: number; backend_config?: BackendConfig }) =>
    changeRecord(state, payload.chat_id, { backend_config: payload.backend_config }),

  updateChatInstruction: (state: History, payload: { chat_id: number; instructions_text?: string }) =>
    changeRecord(state, payload.chat_id, { instructions_text: payload.instructions_text }),
};
