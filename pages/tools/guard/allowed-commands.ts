import { readDesktopConfig } from '../folder-of-call.ts';
import type { NotedDeed } from './notes.ts';

/** What the user allowed: for all chats, and for this one. */
export async function allowedCommands(chatId: number): Promise<readonly string[]> {
  const { commandAllowList = [], chatPermissions } = await readDesktopConfig();
  return [...commandAllowList, ...(chatPermissions?.[chatId]?.commands ?? [])].map((entry) => entry.trim());
}

/** A word covers the command of that name; a longer entry only what begins with all of it. */
export const isCovered = (entries: readonly string[], { name, texts }: NotedDeed): boolean =>
  entries.some((entry) =>
    /\s/.test(entry)
      ? texts.some((text) => text === entry || text.startsWith(`${entry} `))
      : entry.toLowerCase() === name.toLowerCase(),
  );
