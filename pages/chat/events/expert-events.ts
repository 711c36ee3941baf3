import { type AgentEvent, AgentEventType } from '#contract/records/agent-event.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';

const {
  updateDraftStreamMessage,
  finishDraftStreamMessage,
  setDraftChatStatus,
  addDraftMessage,
  updatePreviewStreamMessage,
  finishPreviewStreamMessage,
  setPreviewChatStatus,
  addPreviewMessage,
} = expertActions;

const DRAFT = {
  update: updateDraftStreamMessage,
  finish: finishDraftStreamMessage,
  setStatus: setDraftChatStatus,
  add: addDraftMessage,
};
const PREVIEW = {
  update: updatePreviewStreamMessage,
  finish: finishPreviewStreamMessage,
  setStatus: setPreviewChatStatus,
  add: addPreviewMessage,
};

function feed(event: AgentEvent, actions: typeof DRAFT | typeof PREVIEW): void {
  const { dispatch } = appStore;
  const { type, chat_message: message, chat_message_chunk: chunk, status_info: info } = event;
  if (type === AgentEventType.AgentMessageChunk && chunk) {
    dispatch(actions.update(chunk));
  } else if (type === AgentEventType.AgentMessage && message) {
    dispatch(actions.finish(message));
  } else {
    if (type === AgentEventType.AgentStatus && info) dispatch(actions.setStatus(info.status));
    if (message) dispatch(actions.add(message));
  }
}

/** Feeds the two chats of the expert builder. Nothing else hears of the preview: true means that the event is done. */
export function feedExpertBuilder(event: AgentEvent): boolean {
  const { draftChatId, previewChatId } = appStore.getState().expert;
  if (event.chat_id === draftChatId) feed(event, DRAFT);
  if (event.chat_id !== previewChatId) return false;
  feed(event, PREVIEW);
  return true;
}
