import { createContext, useContext } from 'react';

/** The message around an element of its text. */
interface MessageAround {
  readonly msgId?: number;
  readonly isFinished: boolean;
  /** Whether somebody else than the agent wrote it. */
  readonly isForeign?: boolean;
}

export const MessageContext = createContext<MessageAround>({ isFinished: true });

export function useMessageAround(): MessageAround {
  return useContext(MessageContext);
}
