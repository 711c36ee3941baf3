import { anchorDeliverables } from './anchor-deliverables.ts';
import type { ChatRecord, HistoryState } from './history-slice.ts';

type History = Readonly<HistoryState>;
type Records = History['chatHistoryMap'];

/** One page of the service's list of chats. */
export interface ChatPage {
  readonly chats: readonly ChatRecord[];
  readonly next_page_index_id?: string;
}

export interface FirstPage extends ChatPage {
  /** What was known when the page was asked for: it says nothing about chats that have come since then. */
  readonly asked: Records;
  /** Chats that are in use stay, wherever they stand in the list. */
  readonly keptChatIds: readonly number[];
}

const withChats = (known: Records, chats: readonly ChatRecord[]): Records => ({
  ...known,
  ...Object.fromEntries(chats.map((chat) => [chat.chat_id, { ...known[chat.chat_id], ...chat }])),
});

/** Only pages of the list bring these. */
const wasListed = (chat: ChatRecord | undefined) => Boolean(chat?.brief_messages);

/** Changes of the list of chats, by their names in the `history` slice. */
export const chatListChanges = {
  mergeMoreChatHistory: (state: History, page: ChatPage): History => ({
    ...state,
    chatHistoryMap: withChats(state.chatHistoryMap, page.chats),
    chatHistoryHasMore: Boolean(page.next_page_index_id),
    chatHistoryNextPageId: page.next_page_index_id || state.chatHistoryNextPageId,
  }),

  /** The newest chats, asked for again. Older ones that were loaded stay, for users who have scrolled far down. */
  refreshChatHistory(state: History, page: FirstPage): History {
    const { next_page_index_id: nextPageId, asked, keptChatIds } = page;
    const { chatHistoryMap: known } = state;
    // A task that was deleted in the meantime doesn't come back.
    const chats = page.chats.filter(({ chat_id: id }) => known[id] || !asked[id]);
    const listed = new Set(chats.map(({ chat_id }) => chat_id));
    // More may have been added elsewhere than a page holds: then what lies between is unknown, and the list begins anew.
    const isJoined = chats.some(({ chat_id }) => wasListed(known[chat_id]));
    const oldest = Math.min(...chats.map(({ create_timestamp: time }) => time ?? Infinity));
    const reachesTo = isJoined && nextPageId ? oldest : 0;

    const kept = new Set([...listed, ...keptChatIds]);
    const isGone = ({ chat_id: id, parent_chat_id: parent, create_timestamp: time = 0 }: ChatRecord) =>
      (parent || id) === id && !kept.has(id) && Boolean(asked[id]) && time >= reachesTo;
    const stays = Object.entries(known).filter(([, chat]) => !isGone(chat));
    // The open chat is among them, with its websites as the service knows them.
    const refreshed = anchorDeliverables({ ...state, chatHistoryMap: withChats(Object.fromEntries(stays), chats) });
    return isJoined
      ? refreshed
      : { ...refreshed, chatHistoryHasMore: Boolean(nextPageId), chatHistoryNextPageId: nextPageId || undefined };
  },

  /** The chats of another workspace are about to come. */
  emptyChatHistory: (state: History): History => ({
    ...state,
    chatHistoryMap: {},
    chatHistoryUnRead: {},
    chatHistoryHasMore: true,
    chatHistoryNextPageId: undefined,
  }),
};
