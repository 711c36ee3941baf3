import { type AgentEvent, AgentEventType, AgentNotifyType } from '#contract/records/agent-event.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { handleAgentNotify } from './agent-notices.ts';
import { isLocalWork } from './local-tool-calls.ts';

const {
  updateDraftStreamMessage,
  finishDraftStreamMessage,
  setDraftChatStatus,
  addDraftMessage,
  removeDraftMessage,
  updatePreviewStreamMessage,
  finishPreviewStreamMessage,
  setPreviewChatStatus,
  addPreviewMessage,
  removePreviewMessage,
} = expertActions;

const DRAFT = {
  update: updateDraftStreamMessage,
  finish: finishDraftStreamMessage,
  setStatus: setDraftChatStatus,
  add: addDraftMessage,
  remove: removeDraftMessage,
};
const PREVIEW = {
  update: updatePreviewStreamMessage,
  finish: finishPreviewStreamMessage,
  setStatus: setPreviewChatStatus,
  add: addPreviewMessage,
  remove: removePreviewMessage,
};

function feed(event: AgentEvent, actions: typeof DRAFT | typeof PREVIEW): void {
  const { dispatch } = appStore;
  const {
    type,
    chat_message: message,
    chat_message_chunk: chunk,
    status_info: info,
    agent_notify_data: notice,
  } = event;
  if (type === AgentEventType.AgentMessageChunk && chunk) {
    dispatch(actions.update(chunk));
  } else if (type === AgentEventType.AgentMessage && message) {
    dispatch(actions.finish(message));
  } else {
    if (type === AgentEventType.AgentStatus && info) dispatch(actions.setStatus(info.status));
    if (message) dispatch(actions.add(message));
  }
  if (notice?.type === AgentNotifyType.DeleteChunkMessage) {
    for (const id of notice.msg_ids ?? []) dispatch(actions.remove(id));
  }
}

/** Feeds the two chats of the expert builder. Nothing else hears of the preview: true means that the event is done. */
export function feedExpertBuilder(event: AgentEvent): boolean {
  const { draftChatId, previewChatId } = appStore.getState().expert;
  if (event.chat_id === draftChatId) feed(event, DRAFT);
  if (!previewChatId || event.chat_id !== previewChatId) return false;
  feed(event, PREVIEW);
  // All else that a notice can say is about tasks, and a trial is none.
  if (isLocalWork(event)) {
    handleAgentNotify(event, previewChatId).catch((error: unknown) => console.error('Failed to handle notify:', error));
  }
  return true;
}
