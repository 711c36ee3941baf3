import { createContext, useContext } from 'react';
import type { SearchItem } from '#contract/records/message.ts';

/** The message around an element of its text. */
interface MessageAround {
  readonly msgId?: number;
  readonly isFinished: boolean;
  /** Whether somebody else than the agent wrote it. */
  readonly isForeign?: boolean;
  /** By the number under which the text cites them. */
  readonly sources?: Readonly<Record<string, SearchItem>>;
}

export const MessageContext = createContext<MessageAround>({ isFinished: true });

export function useMessageAround(): MessageAround {
  return useContext(MessageContext);
}
