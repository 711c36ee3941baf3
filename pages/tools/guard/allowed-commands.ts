import { readDesktopConfig } from '../folder-of-call.ts';
import type { Place } from './allowed-folders.ts';
import { nameOf } from './folder-question.ts';
import type { NotedDeed } from './notes.ts';
import { DEEDS } from './programs/deeds.ts';

/**
 * One command in one folder, as it is allowed once, with what it does harm to outside of the allowed folders, and with the
 * scripts that it runs. A shell would read the entry that way, too.
 */
export const commandIn = (
  folder: string,
  command: string,
  outside: readonly Place[],
  scriptVersions: readonly string[],
): string => [`cd '${folder}' && ${command.trim()}`, ...outside.map(nameOf), ...scriptVersions].join(' # ');

/** A word covers the command of that name; a longer entry only what begins with all of it. */
const covers = (entries: readonly string[], { name, texts }: NotedDeed): boolean =>
  entries.some((entry) =>
    /\s/.test(entry)
      ? texts.some((text) => text === entry || text.startsWith(`${entry} `))
      : entry.toLowerCase() === name.toLowerCase(),
  );

/** What the user allowed so far, in all chats and in this one. */
export async function readAllowedCommands(chatId: number) {
  const { commandAllowList = [], chatPermissions } = await readDesktopConfig();
  const always = commandAllowList.map((entry) => entry.trim());
  const once = chatPermissions?.[chatId]?.commands ?? [];
  return {
    isAlways: (command: string): boolean => always.includes(command.trim()),
    /** All that it would do now stood in a question. */
    wasShown: (...shown: Parameters<typeof commandIn>): boolean => once.includes(commandIn(...shown)),
    /** What cannot be undone is never allowed by its name alone, unless it always is. */
    isCovered: (deed: NotedDeed): boolean => covers(DEEDS[deed.kind].isFinal ? always : [...always, ...once], deed),
  };
}
