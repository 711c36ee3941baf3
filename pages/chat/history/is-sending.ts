import type { HistoryState } from './history-slice.ts';

type Sending = Pick<HistoryState, 'sending'>;

/** Whether a message to this chat is on its way. */
export const isSendingIn = ({ sending }: Sending, chatId: number | null): boolean =>
  Object.values(sending).includes(chatId ?? 0);

/** Whether a message is on its way that begins a chat, whose id only the service knows. */
export const isSendingFirst = ({ sending }: Sending): boolean => Object.values(sending).some((chatId) => chatId <= 0);
