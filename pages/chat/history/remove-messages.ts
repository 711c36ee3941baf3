import { appStore } from '#pages/core/store/app-store.ts';
import { forgetDelayedMessages } from '../events/delayed-messages.ts';
import { streamActions } from '../streaming/stream-slice.ts';
import { historyActions } from './history-slice.ts';

/** Takes messages out of a chat, also those that are being typed or are still to come. */
export function removeMessages(chat_id: number, msg_ids: readonly number[]): void {
  const { dispatch } = appStore;
  forgetDelayedMessages(msg_ids);
  const typed = appStore.getState().stream.streamMessages[chat_id] ?? {};
  for (const msg_id of msg_ids.filter((id) => id in typed)) {
    dispatch(streamActions.completeStreamMessageTypewriter({ chat_id, msg_id }));
  }
  dispatch(historyActions.removeChatMessageHistory({ chat_id, msg_ids }));
}
