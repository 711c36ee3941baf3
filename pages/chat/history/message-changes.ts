import { ChatLanguage, ChatType, type ServiceChat } from '#contract/records/chat.ts';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import { hasTexts } from '#pages/base/translate.ts';
import type { HistoryState } from './history-slice.ts';
import { anchorDeliverables } from './anchor-deliverables.ts';
import { adoptSent, messageOfChunk, prependMessages, putMessage } from './message-list.ts';
import { isSendingIn } from './is-sending.ts';

type History = Readonly<HistoryState>;
type OfChat<Payload> = Payload & { readonly chat_id: number };

const withMessages = (state: History, chatMessageHistory: ChatMessage[]): History =>
  chatMessageHistory === state.chatMessageHistory ? state : { ...state, chatMessageHistory };

export const languageOfChat = (chat: ServiceChat) => (chat.chat_language === ChatLanguage.Chinese ? 'zh-Hans' : 'en');

export const languageOfText = (text: string) => (/[\u4E00-\u9FA5\u3400-\u4DBF]/.test(text) ? 'zh-Hans' : 'en');

/** Texts of a language that is not loaded would show as keys. */
const withLanguage = (state: History, language: HistoryState['language']): History =>
  hasTexts(language) ? { ...state, language } : state;

type OpenedChat = ServiceChat & { messages?: ChatMessage[] };

function showChat(state: History, { messages = [], ...chat }: OpenedChat): History {
  const { chatHistoryMap: records } = state;
  const family = records[chat.chat_id]?.family_chats ?? records[chat.parent_chat_id ?? 0]?.family_chats ?? [];
  const shown: History = {
    ...state,
    currentPodIp: chat.agent_pod_ip ?? null,
    chatMessageHistory: messages,
    currentChatTabList: family,
  };
  return anchorDeliverables(withLanguage(shown, languageOfChat(chat)));
}

/** Changes of the open chat's messages, by their names in the `history` slice. Those for another chat do nothing. */
export const messageChanges = {
  /** Also the composer's choices become those of the chat. */
  setCurrentChat: (state: History, chat: OpenedChat): History =>
    showChat(
      {
        ...state,
        currentChatId: chat.chat_id,
        openingChatId: null,
        selectedChatMessage: null,
        chatType: chat.chat_type ?? ChatType.AgentLab,
      },
      chat,
    ),

  /** The open chat as the service has it now; what the user chose and selected stays. */
  refreshCurrentChat: (state: History, chat: OpenedChat): History =>
    chat.chat_id === state.currentChatId ? showChat(state, chat) : state,

  setChatMessageHistory(state: History, messages: ChatMessage[]): History {
    const language = languageOfText(messages[0]?.msg_content ?? '');
    return withLanguage(anchorDeliverables(withMessages(state, messages)), language);
  },

  addChatMessageHistory(state: History, payload: OfChat<{ chat_message?: ChatMessage }>): History {
    const { chat_id: chatId, chat_message: message } = payload;
    if (chatId !== state.currentChatId || !message) return state;
    return anchorDeliverables(withMessages(state, putMessage(state.chatMessageHistory, message)));
  },

  mergeMoreChatMessages(state: History, payload: OfChat<{ messages?: ChatMessage[]; next_cursor?: string }>): History {
    const { chat_id: chatId, messages = [], next_cursor: messagesNextCursor } = payload;
    const record = state.chatHistoryMap[chatId];
    if (chatId !== state.currentChatId || !record) return state;
    const paged = { ...record, messagesNextCursor, messagesHasMore: Boolean(messagesNextCursor) };
    return anchorDeliverables({
      ...state,
      chatHistoryMap: { ...state.chatHistoryMap, [chatId]: paged },
      chatMessageHistory: prependMessages(state.chatMessageHistory, messages),
    });
  },

  /** The text of the chunk is ready to be shown. */
  addChatMessageChunk(
    state: History,
    { chat_id: chatId, chunk }: OfChat<{ chunk: ChatMessageChunk & Pick<ChatMessage, 'msg_content_without_think'> }>,
  ): History {
    if (chatId !== state.currentChatId) return state;
    return withMessages(state, putMessage(state.chatMessageHistory, messageOfChunk(chunk)));
  },

  replaceChatMessageChunk(state: History, { chat_id: chatId, message }: OfChat<{ message: ChatMessage }>): History {
    if (chatId !== state.currentChatId) return state;
    const sendingIn = isSendingIn(state, chatId) ? chatId : undefined;
    return withMessages(state, putMessage(adoptSent(state.chatMessageHistory, message, sendingIn), message));
  },

  removeChatMessageHistory(
    state: History,
    { chat_id: chatId, msg_ids }: OfChat<{ msg_ids: readonly number[] }>,
  ): History {
    if (chatId !== state.currentChatId) return state;
    return withMessages(
      state,
      state.chatMessageHistory.filter(({ msg_id: id }) => !msg_ids.includes(id)),
    );
  },

  /** A sent message gets the id that the service gave it; it may have come over the push channel before. */
  updateChatMessageId(
    state: History,
    payload: OfChat<{ oldMsgId: number; newMsgId: number; new_msg_content: string }>,
  ): History {
    const { chat_id: chatId, oldMsgId, newMsgId, new_msg_content } = payload;
    if (chatId !== state.currentChatId) return state;
    const isKnown = oldMsgId !== newMsgId && state.chatMessageHistory.some(({ msg_id: id }) => id === newMsgId);
    let latest = 0;
    const messages = state.chatMessageHistory.flatMap((message) => {
      const { msg_id: id, timestamp } = message;
      if (id !== oldMsgId) {
        latest = Math.max(latest, timestamp || 0);
        return message;
      }
      // Until the service tells its time it has that of this machine, whose clock may be wrong: it stays where it is.
      const time = id === timestamp && latest ? latest : timestamp;
      return isKnown ? [] : { ...message, msg_id: newMsgId, msg_content: new_msg_content, timestamp: time };
    });
    return withMessages(state, messages);
  },

  updateLatestMessage: (state: History, message: ChatMessage): History =>
    message.timestamp > (state.latestMessage?.timestamp ?? 0) ? { ...state, latestMessage: message } : state,
};
