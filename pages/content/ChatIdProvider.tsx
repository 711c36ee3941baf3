import { useMemo, type ReactNode } from 'react';
import { ChatSurroundingsContext, type ChatSurroundings } from './chat-surroundings.ts';

interface ChatIdProviderProps extends ChatSurroundings {
  readonly children: ReactNode;
}

/** Tells everything inside which chat it belongs to. */
export function ChatIdProvider({
  chatId,
  language,
  folder,
  hasPanel,
  openHtmlPage,
  forms,
  children,
}: ChatIdProviderProps) {
  const surroundings = useMemo(
    () => ({ chatId, language, folder, hasPanel, openHtmlPage, forms }),
    [chatId, language, folder, hasPanel, openHtmlPage, forms],
  );
  return <ChatSurroundingsContext value={surroundings}>{children}</ChatSurroundingsContext>;
}
