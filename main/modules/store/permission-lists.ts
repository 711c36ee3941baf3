import type { PermissionChange } from '#contract/bridge/storage.ts';
import type { ChatPermission, DesktopConfig } from '#contract/records/settings.ts';

const KEYS = { commands: 'commandAllowList', files: 'filePermissionList' } as const;

/** What the user allows, in one chat or in all. */
export const readPermissions = (config: Readonly<DesktopConfig>, { list, chatId }: PermissionChange): string[] =>
  (chatId === undefined ? config[KEYS[list]] : config.chatPermissions?.[chatId]?.[list]) ?? [];

/** The settings that a change of a list replaces. Of too many chats those go that were granted nothing for longest. */
export function changePermissions(config: Readonly<DesktopConfig>, change: PermissionChange): Partial<DesktopConfig> {
  const { list, chatId, add = [], remove = [] } = change;
  const known = readPermissions(config, change);
  const entries = [...new Set([...known, ...add])].filter((entry) => !remove.includes(entry));
  if (chatId === undefined) return { [KEYS[list]]: entries };

  const { chatPermissions = {}, maxChatPermissions = 50 } = config;
  const before = chatPermissions[chatId] ?? { commands: [], files: [], lastAccessTime: 0 };
  const lastAccessTime = add.length > 0 ? Date.now() : before.lastAccessTime;
  const all: Record<string, ChatPermission> = {
    ...chatPermissions,
    [chatId]: { ...before, [list]: entries, lastAccessTime },
  };
  const newestFirst = Object.entries(all).toSorted(([, one], [, other]) => other.lastAccessTime - one.lastAccessTime);
  return { chatPermissions: Object.fromEntries(newestFirst.slice(0, maxChatPermissions)) };
}

/** The settings that change when an account signs in: it finds what it allowed itself, and nothing of another one. */
export function switchPermissions(config: Readonly<DesktopConfig>, account: string): Partial<DesktopConfig> {
  const { permissionAccount = account, permissionsOfOthers = {}, commandAllowList, filePermissionList } = config;
  if (permissionAccount === account) return { permissionAccount };
  const { [account]: own, ...others } = permissionsOfOthers;
  return {
    permissionAccount: account,
    permissionsOfOthers: { ...others, [permissionAccount]: { commandAllowList, filePermissionList } },
    commandAllowList: own?.commandAllowList,
    filePermissionList: own?.filePermissionList,
  };
}
