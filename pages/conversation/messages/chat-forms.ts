import { MessageType } from '#contract/records/message.ts';
import { sendMessage, type SendingScreen } from '#pages/chat/sending/send-message.ts';
import type { ChatForms } from '#pages/content/chat-surroundings.ts';
import { appStore } from '#pages/core/store/app-store.ts';

const nothing = () => {};
/** The page around holds the push channel, and the chat is open. A form reads from the chat what became of its answers. */
const SCREEN: SendingScreen = {
  openChannel: nothing,
  navigate: nothing,
  clearInput: nothing,
  returnText: nothing,
  onMessageSent: nothing,
};

/** How the forms of the open chat are answered. */
export const chatForms: ChatForms = {
  subscribe: (listener) => appStore.subscribe(listener),
  findAnswer(msgId, isAnswer) {
    const { chatMessageHistory: messages } = appStore.getState().history;
    const form = messages.findIndex(({ msg_id: id }) => id === msgId);
    if (form < 0) return undefined;
    return messages.find(
      ({ msg_type: type, msg_content: text }, place) =>
        place > form && type === MessageType.UserSelection && isAnswer(text),
    )?.msg_content;
  },
  async send(chatId, text) {
    let isSent = false;
    // What waits in the composer belongs to another message.
    const extra = { chat_id: chatId, is_user_selection: true, attachments: [] };
    await sendMessage(text, extra, { ...SCREEN, onMessageSent: () => (isSent = true) });
    return isSent;
  },
};
