import type { ServiceChat } from '#contract/records/chat.ts';
import type { HistoryState } from './history-slice.ts';

/** A status that was pushed while the service's answer was on its way is newer than the one in the answer. */
export function keepPushedStatus(
  chat: ServiceChat,
  asked: Readonly<HistoryState>,
  now: Readonly<HistoryState>,
): ServiceChat {
  const [before, present] = [asked, now].map((history) => history.chatHistoryMap[chat.chat_id]);
  const { chat_status, chat_status_end_timestamp: end } = present ?? {};
  const isUnchanged = before?.chat_status === chat_status && before?.chat_status_end_timestamp === end;
  return isUnchanged || !chat_status ? chat : { ...chat, chat_status, chat_status_end_timestamp: end };
}
