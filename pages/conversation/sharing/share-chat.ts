/** Gives the user a link to a chat. Only the web site's build has buttons for it: the first click loads the rest. */
export const shareChat = (chatId: number): void =>
  void import('./copy-chat-link.ts').then(({ copyChatLink }) => copyChatLink(chatId));
