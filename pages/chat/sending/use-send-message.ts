import { useNavigate } from 'react-router';
import { sendFromDraft, sendReadyText } from '../drafts/send-from-draft.ts';
import { type MessageExtra, sendMessage } from './send-message.ts';

/** What becomes of the sender's own messages, and of no others. */
export interface SenderCallbacks {
  /** The draft that is sent. It empties itself, and takes back what was not sent. */
  readonly draft?: string;
  /** The message appears in the chat: a form locks. */
  readonly onClearInput?: () => void;
  /** The message was not sent: a form opens again. */
  readonly restoreInput?: (text: string) => void;
  /** The service has the message. */
  readonly onMessageSent?: () => void;
}

export function useSendMessage({ initWebsocket, ...sender }: SenderCallbacks & { readonly initWebsocket: () => void }) {
  const navigate = useNavigate();

  const send = (text: string, extra: MessageExtra = {}) => {
    const draft = sender.draft === undefined ? sendReadyText() : sendFromDraft(sender.draft);
    return sendMessage(text, extra, {
      openChannel: initWebsocket,
      navigate: (path) => void navigate(path),
      files: draft.files,
      clearInput: (message) => {
        draft.clearInput(message);
        sender.onClearInput?.();
      },
      onTurn: draft.onTurn,
      returnText: (unsent, onArrival) => {
        draft.returnText(unsent, onArrival);
        sender.restoreInput?.(unsent);
      },
      onMessageSent: (chatId) => {
        draft.onMessageSent(chatId);
        sender.onMessageSent?.();
      },
    });
  };
  return { sendMessage: send };
}
