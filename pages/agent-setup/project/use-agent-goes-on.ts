import { ChatStatus } from '#contract/records/chat.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';

const isAtWork =
  (chatId: number) =>
  ({ history }: AppState) =>
    history.chatHistoryMap[chatId]?.chat_status === ChatStatus.Generating;

/**
 * For a dialog that gives the agent of a chat what it has asked for. Once the chat has the message with which the agent
 * goes on, the dialog closes. In another tab somebody may have been quicker: then no message is needed.
 */
export function useAgentGoesOn(chatId: number | undefined, close: () => void) {
  const { sendMessage } = useChatSocket({ autoConnect: false, onMessageSent: close });
  const goesOn = useAppSelector(isAtWork(chatId ?? 0));
  const letAgentGoOn = async (text: string) => {
    if (chatId === undefined || isAtWork(chatId)(appStore.getState())) close();
    else await sendMessage(text, { chat_id: chatId, attachments: [] });
  };
  return { goesOn, letAgentGoOn };
}
