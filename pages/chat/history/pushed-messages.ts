import type { AgentEvent } from '#contract/records/agent-event.ts';
import { MessageType, type ChatMessage, type ChatMessageChunk } from '#contract/records/message.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { BLOCKED_MODERATION_STATUSES } from '#pages/core/chat-constants.ts';
import type { AppDispatch } from '#pages/core/store/app-store.ts';
import { layoutActions } from '#pages/core/store/slices/layout-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { withDisplayText } from './display-text.ts';
import { historyActions } from './history-slice.ts';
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
        const isOfUser = [MessageType.User, MessageType.UserSelection].some((type) => type === chat_message.msg_type);
        if (isOfUser) dispatch(layoutActions.setLatestUserMessageId(chat_message.msg_id));
      }
      if (BLOCKED_MODERATION_STATUSES.includes(status_info?.moderation_status)) {
        void dispatch(initChatMessageHistory({ chat_id, needSelected: true, isReload: true, refetch: true }));
      }
    }
    if (status_info) dispatch(historyActions.updateChatStatus({ chat_id, ...status_info }));
  };

/** A step of the agent that has details to show opens the panel beside the chat. */
export const asyncCheckShouldOpenStudio =
  ({ chat_id, chat_message }: { chat_id: number; chat_message: ChatMessage | ChatMessageChunk }) =>
  (dispatch: AppDispatch, getState: () => AppState): void => {
    const { history, studio } = getState();
    if (chat_id !== history.currentChatId || studio.isStudioOpen) return;
    if (readCallOf(chat_message)?.hasDetails) dispatch(studioActions.setStudioOpen(true));
  };
