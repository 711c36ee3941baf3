import { WorkspaceStorageMode } from '#contract/records/chat.ts';
import { accepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { RequestError } from '#pages/core/api/request-error.ts';
import { toServiceTime } from '#pages/core/api/service-clock.ts';
import { MESSAGE_PAGE_SIZE } from '#pages/core/chat-constants.ts';
import { retry } from '#pages/core/retry.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { byTime, isOfUser } from '../history/message-list.ts';
import type { SentMessage } from './post-message.ts';

/** By this a message is found again of which only the service knows whether it came. */
export interface Sending {
  readonly text: string;
  /** Absent for the first message of a chat. */
  readonly chatId?: number;
  readonly sentAt: number;
  /** What the page knew before: the user's messages in the chat, or the chats. */
  readonly knownIds: readonly number[];
}

/** A chat that has just begun is among the first. */
const CHATS_TO_SEARCH = 3;
/** A service that is there and can't tell is asked this often. */
const MOST_FAILURES = 5;

export function knownBefore({ history }: AppState, chatId: number | undefined): number[] {
  if (!chatId) return Object.keys(history.chatHistoryMap).map(Number);
  return chatId === history.currentChatId
    ? history.chatMessageHistory.filter(isOfUser).map(({ msg_id: id }) => id)
    : [];
}

export const lookOnce = (sending: Sending): Promise<SentMessage | undefined> =>
  sending.chatId ? findInChat(sending.chatId, sending) : findNewChat(sending);

/** Asks the service until it says whether it has the message. */
export async function findSent(sending: Sending): Promise<SentMessage | undefined> {
  let failures = 0;
  const look = async () => {
    try {
      return await lookOnce(sending);
    } catch (error) {
      const isUnreachable = error instanceof RequestError && !error.response;
      if (!isUnreachable) failures += 1;
      if (failures === MOST_FAILURES) return undefined;
      throw error;
    }
  };
  return retry(look, { tries: Infinity, firstPause: 500, longestPause: 5000 });
}

async function findNewChat({ knownIds, ...sending }: Sending): Promise<SentMessage | undefined> {
  const page = { page_size: 20, workspace_storage_mode: WorkspaceStorageMode.Desktop };
  const { chats = [] } = accepted(await chatApi.listChat(page, QUIETLY));
  const newChats = chats.filter(({ chat_id: id }) => !knownIds.includes(id));
  for (const { chat_id: id } of newChats.slice(0, CHATS_TO_SEARCH)) {
    const found = await findInChat(id, { ...sending, knownIds: [] });
    if (found) return found;
  }
  return undefined;
}

async function findInChat(chat_id: number, { text, sentAt, knownIds }: Sending): Promise<SentMessage | undefined> {
  const answer = await chatApi.getChatDetail({ chat_id, size: MESSAGE_PAGE_SIZE, desc: true }, QUIETLY);
  const { chat, messages = [] } = accepted(answer);
  const newest = messages.filter(isOfUser).toSorted(byTime).at(-1);
  if (newest?.msg_content !== text || knownIds.includes(newest.msg_id)) return undefined;
  // The same words may have been sent before, in a chat that the page doesn't know.
  if (newest.timestamp < toServiceTime(sentAt)) return undefined;
  return { chat_id, msg_id: newest.msg_id, workspace_dir: chat?.workspace_dir };
}
