import { createContext, useContext } from 'react';

/** The message around an element of its text. */
interface MessageAround {
  readonly msgId?: number;
  readonly isFinished: boolean;
}

export const MessageContext = createContext<MessageAround>({ isFinished: true });

export function useMessageAround(): MessageAround {
  return useContext(MessageContext);
}
