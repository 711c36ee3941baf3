import type { ChatMessage } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { CHAT_MODE_NAMES } from '#pages/core/chat-constants.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { layoutActions } from '#pages/core/store/slices/layout-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { knownBefore } from '../sending/find-sent.ts';
import { postAndFind } from '../sending/post-and-find.ts';
import { historyActions } from './history-slice.ts';
import { noteRunBegun } from './keep-pushed.ts';
import { takeBack, takeBackElsewhere } from './remove-messages.ts';

/** What stands behind a message of the open chat now; what comes later belongs to the time after the change. */
function idsBehind({ msg_id: id }: ChatMessage): number[] {
  const ids = appStore.getState().history.chatMessageHistory.map((message) => message.msg_id);
  // Another tab may have taken it back while the user was asked.
  return ids.includes(id) ? ids.slice(ids.indexOf(id) + 1) : [];
}

/**
 * Sends a message of the open chat anew with another text: the agent starts again from there. Answers whether the
 * service has it; if not, the user has been told why, and the chat is as it was.
 */
export async function editMessage(message: ChatMessage, text: string): Promise<boolean> {
  const asked = appStore.getState();
  const chat_id = asked.history.currentChatId;
  if (!chat_id) return false;
  const { chatHistoryMap: chats, chatMessageHistory: messages } = asked.history;
  const behind = idsBehind(message);
  const sending = { text, chatId: chat_id, sentAt: Date.now(), knownIds: knownBefore(asked, chat_id) };
  const request = {
    text,
    chat_id,
    revert_msg_id: message.msg_id,
    is_revert_first_msg: !chats[chat_id]?.messagesHasMore && messages[0]?.msg_id === message.msg_id,
    selected_mcp_tools: asked.mcp.selectedMcps,
    website_selection: message.extra_info?.website_selection,
  };
  const sent = await postAndFind(request, sending);
  void trackEvent({ id: 'chat_send', chat_id, chat_type: CHAT_MODE_NAMES[asked.history.chatType] });
  if ('notice' in sent) {
    if (sent.notice) toast.error(sent.notice);
    return false;
  }

  const { dispatch } = appStore;
  const newMsgId = sent.msg_id || message.msg_id;
  takeBack({ chat_id, msg_ids: behind });
  // There the message comes anew, as every message does.
  takeBackElsewhere({ chat_id, msg_ids: newMsgId === message.msg_id ? behind : [message.msg_id, ...behind] });
  dispatch(historyActions.updateChatMessageId({ chat_id, oldMsgId: message.msg_id, newMsgId, new_msg_content: text }));
  noteRunBegun(chat_id, asked.history);
  if (appStore.getState().history.currentChatId === chat_id) {
    dispatch(layoutActions.setLatestUserMessageId(newMsgId));
  }
  toast.success(t('message_edited_successfully'));
  return true;
}

/** Takes a message of the open chat back, with all that came of it. Answers whether the service has done so. */
export async function revertToMessage(message: ChatMessage): Promise<boolean> {
  const { currentChatId: chat_id } = appStore.getState().history;
  if (!chat_id) return false;
  const gone = [message.msg_id, ...idsBehind(message)];
  const asked = chatApi.revertChat({ chat_id, revert_msg_id: message.msg_id });
  if (!(await done(asked, 'revert_message_failed'))) return false;
  takeBack({ chat_id, msg_ids: gone });
  takeBackElsewhere({ chat_id, msg_ids: gone });
  toast.success(t('message_reverted_successfully'));
  return true;
}
