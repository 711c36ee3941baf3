import { appStore } from '#pages/core/store/app-store.ts';
import { historyActions } from './history-slice.ts';

/** Cuts the open chat back to what was there before a message. */
export function rollbackHistoryToMessage({ msg_id: id }: { msg_id: number }): void {
  const { chatMessageHistory: messages } = appStore.getState().history;
  const target = messages.find((message) => message.msg_id === id);
  if (!target) return;
  const kept = messages.filter((message) => message !== target && message.timestamp <= target.timestamp);
  appStore.dispatch(historyActions.setChatMessageHistory(kept));
}
