import type { AgentEvent } from '#contract/records/agent-event.ts';
import { BLOCKED_MODERATION_STATUSES } from '#pages/core/chat-constants.ts';
import type { AppDispatch } from '#pages/core/store/app-store.ts';
import { layoutActions } from '#pages/core/store/slices/layout-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { withDisplayText } from './display-text.ts';
import { historyActions } from './history-slice.ts';
import { isOfUser } from './message-list.ts';
import { initChatMessageHistory } from './open-chat.ts';

/** Takes over a message and a status, from the push channel or from the user's own sending. */
export const asyncAddChatMessageHistory =
  ({ chat_id, chat_message: received, status_info }: AgentEvent) =>
  (dispatch: AppDispatch, getState: () => AppState): void => {
    if (!chat_id) return;
    if (chat_id === getState().history.currentChatId) {
      if (received) {
        const chat_message = withDisplayText(received);
        dispatch(historyActions.addChatMessageHistory({ chat_id, chat_message }));
        dispatch(historyActions.updateLatestMessage(chat_message));
        if (isOfUser(chat_message)) dispatch(layoutActions.setLatestUserMessageId(chat_message.msg_id));
      }
      if (BLOCKED_MODERATION_STATUSES.includes(status_info?.moderation_status)) {
        void dispatch(initChatMessageHistory({ chat_id, needSelected: true, isReload: true, refetch: true }));
      }
    }
    if (status_info) dispatch(historyActions.updateChatStatus({ chat_id, ...status_info }));
  };
