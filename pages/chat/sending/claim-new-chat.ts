import type { SentMessage } from './post-message.ts';

/**
 * A message has begun a chat on this machine. Nobody may be showing it, as they have left or the answer was lost: what its
 * agent asks for until then is done when somebody opens it.
 */
export function claimNewChat({ chat_id: chatId, workspace_dir: folder }: SentMessage): void {
  const fail = (error: unknown) => console.error('Failed to claim a new chat:', error);
  toolCallAPI.claimChat(chatId).catch(fail);
  // One that the user picked is there already, or on a drive that is missing.
  if (folder?.endsWith(String(chatId))) desktopAPI.createDir(folder).then((made) => made.success || fail(made), fail);
}
