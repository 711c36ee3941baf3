import { type SendMessageRequest, ChatType } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { attachmentsFromUploads } from '#pages/base/attachments-from-uploads.ts';
import { draftText } from '#pages/chat/drafts/drafts.ts';
import { sendFromDraft } from '#pages/chat/drafts/send-from-draft.ts';
import { isOfUser } from '#pages/chat/history/message-list.ts';
import { postAndFind } from '#pages/chat/sending/post-and-find.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Beside the form of an expert stand the chat in which it is built and the one in which it is tried. */
const CHATS = {
  draft: {
    messages: () => appStore.getState().expert.draftMessages,
    add: expertActions.addDraftMessage,
    remove: expertActions.removeDraftMessage,
  },
  preview: {
    messages: () => appStore.getState().expert.previewMessages,
    add: expertActions.addPreviewMessage,
    remove: expertActions.removePreviewMessage,
  },
} as const;

type Choices = Pick<SendMessageRequest, 'chat_id' | 'expert_ids' | 'expert_usage_mode' | 'model_option'>;

/**
 * Sends what is written in a draft. Answers the chat that has the message; without one the user was told why, and has
 * text and files back.
 */
export async function sendToBuilderChat(
  chat: keyof typeof CHATS,
  draft: string,
  choices: Choices,
): Promise<number | undefined> {
  const { messages, add, remove } = CHATS[chat];
  const { dispatch } = appStore;
  const text = draftText(draft).trim();
  const { files = [], clearInput, returnText, onMessageSent } = sendFromDraft(draft);
  if (!text && files.length === 0) return undefined;

  const attachments = attachmentsFromUploads(files);
  const sentAt = Date.now();
  const shown = { msg_id: sentAt, msg_type: MessageType.User, msg_content: text, timestamp: sentAt, attachments };
  const { chat_id: chatId } = choices;
  const sending = {
    text,
    chatId,
    knownIds: messages()
      .filter(isOfUser)
      .map(({ msg_id: id }) => id),
  };
  clearInput({ ...sending, files, shownChatId: chatId ?? -sentAt });
  dispatch(add(shown));

  const request = { ...choices, text, attachments, msg_type: MessageType.User, chat_type: ChatType.AgentLab };
  const sent = await postAndFind(request, sending);
  if ('notice' in sent) {
    dispatch(remove(sentAt));
    returnText(text);
    if (sent.notice) toast.error(sent.notice);
    return undefined;
  }
  const { chat_id, msg_id = sentAt } = sent;
  // The stored message may have come over the push channel before.
  if (!messages().some(({ msg_id: id }) => id === msg_id)) dispatch(add({ ...shown, chat_id, msg_id }));
  onMessageSent(chat_id);
  return chat_id;
}
