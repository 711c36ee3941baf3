import type { SentMessage } from './post-message.ts';

const fail = (error: unknown) => console.error('Failed to claim a chat:', error);

/**
 * The agent of a chat that was written to from here works on this machine. Nobody may be showing the chat, as they have
 * left or the answer was lost: what the agent asks for until then is done when somebody opens it.
 */
export const claimChat = (chatId: number): void => void toolCallAPI.claimChat(chatId).catch(fail);

/** The same for a chat that the message has begun. */
export function claimNewChat({ chat_id: chatId, workspace_dir: folder }: SentMessage): void {
  claimChat(chatId);
  // One that the user picked is there already, or on a drive that is missing.
  if (folder?.endsWith(String(chatId))) desktopAPI.createDir(folder).then((made) => made.success || fail(made), fail);
}
