import { ChatStatus, type FamilySession, type ServiceChat } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { historyActions, type HistoryState } from './history-slice.ts';

/** A status or a title that was pushed while the service's answer was on its way is newer than the one in the answer. */
export function keepPushed<Chat extends FamilySession | ServiceChat>(
  chat: Chat,
  asked: Readonly<HistoryState>,
  now: Readonly<HistoryState>,
): Chat {
  const [before, present] = [asked, now].map((history) => history.chatHistoryMap[chat.chat_id]);
  const { chat_title, chat_status, chat_status_end_timestamp: end } = present ?? {};
  const isSameStatus = before?.chat_status === chat_status && before?.chat_status_end_timestamp === end;
  return {
    ...chat,
    ...(chat_title && chat_title !== before?.chat_title && { chat_title }),
    ...(chat_status && !isSameStatus && { chat_status, chat_status_end_timestamp: end }),
  };
}

/** The agent works again, as the service was asked for. By the time of the answer the run may have ended. */
export function noteRunBegun(chat_id: number, asked: Readonly<HistoryState>): void {
  const { history } = appStore.getState();
  const { chat_status: status } = keepPushed({ chat_id, chat_status: ChatStatus.Generating }, asked, history);
  appStore.dispatch(historyActions.updateChatStatus({ chat_id, status }));
}
