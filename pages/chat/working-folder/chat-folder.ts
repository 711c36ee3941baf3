import { appStore } from '#pages/core/store/app-store.ts';
import { normalizeDirPath } from '#pages/core/files/directory-path.ts';

/** Folders that this page itself put into a request to send, by the chat that came of it. */
const namedFolders = new Map<number, string>();

export function rememberNamedFolder(chatId: number, folder: string): void {
  namedFolders.set(chatId, folder);
}

/** Where the calls of a chat run. It says nothing about what they may touch. */
export function chatFolder(chatId: number): string | undefined {
  const { desktop, history } = appStore.getState();
  return desktop.workspaceDirMap[chatId] || history.chatHistoryMap[chatId]?.workspace_dir || undefined;
}

/**
 * Whether a task began on the web site or a phone: the service knows it, and it has no folder on any computer. What it
 * works with lies with the service.
 */
export const livesWithService = (chatId: number): boolean =>
  appStore.getState().history.chatHistoryMap[chatId] !== undefined && !chatFolder(chatId);

/** Whether the folder of a chat is on another computer. One that this page has just named may not be there yet. */
export async function isFolderElsewhere(chatId: number, folder: string): Promise<boolean> {
  if (namedFolders.has(chatId)) return false;
  const { exists } = await fileToolAPI.resolvePaths({ paths: [folder] });
  return exists?.[0] === false;
}

/**
 * Whether the chat's folder counts as allowed. The service can name any folder, so only those do that lie in the
 * configured working directory, in a folder that the user permitted, or in the one that this page named itself.
 */
export async function isOwnChatFolder(chatId: number): Promise<boolean> {
  const folder = chatFolder(chatId);
  if (!folder) return false;
  const { workingDirectory, filePermissionList = [], chatPermissions } = await desktopAPI.getDesktopConfig();
  const allowed = [
    workingDirectory,
    ...filePermissionList,
    ...(chatPermissions?.[chatId]?.files ?? []),
    namedFolders.get(chatId) ?? '',
  ].filter(isAbsolute);

  // Compared are the places that the paths lead to: a link or ".." can lead anywhere.
  const { success, paths } = await fileToolAPI.resolvePaths({ paths: [folder, ...allowed] });
  const [place, ...allowedPlaces] = paths;
  return Boolean(success && place && allowedPlaces.some((parent) => parent && liesIn(place, parent)));
}

/** A relative entry covers nothing: it would name another folder in every chat. */
const isAbsolute = (path: string) => /^(?:[/\\~]|[a-z]:)/i.test(path);

export function liesIn(path: string, folder: string): boolean {
  const [place, parent] = [normalizeDirPath(path), normalizeDirPath(folder)];
  return place === parent || place.startsWith(`${parent}/`);
}
