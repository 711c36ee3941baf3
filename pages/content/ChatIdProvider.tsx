import { useMemo, type ReactNode } from 'react';
import { ChatSurroundingsContext, type ChatSurroundings } from './chat-surroundings.ts';

interface ChatIdProviderProps extends ChatSurroundings {
  readonly children: ReactNode;
}

/** Tells everything inside which chat it belongs to. */
export function ChatIdProvider({ chatId, language, folder, hasPanel, openHtmlPage, children }: ChatIdProviderProps) {
  const surroundings = useMemo(
    () => ({ chatId, language, folder, hasPanel, openHtmlPage }),
    [chatId, language, folder, hasPanel, openHtmlPage],
  );
  return <ChatSurroundingsContext value={surroundings}>{children}</ChatSurroundingsContext>;
}
