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
  livesWithService,
  hasCloudBrowser,
  hasPanel,
  openHtmlPage,
  forms,
  UserStep,
  children,
}: ChatIdProviderProps) {
  const surroundings = useMemo(
    () => ({ chatId, language, folder, livesWithService, hasCloudBrowser, hasPanel, openHtmlPage, forms, UserStep }),
    [chatId, language, folder, livesWithService, hasCloudBrowser, hasPanel, openHtmlPage, forms, UserStep],
  );
  return <ChatSurroundingsContext value={surroundings}>{children}</ChatSurroundingsContext>;
}
