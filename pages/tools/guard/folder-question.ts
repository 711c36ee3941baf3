import { t } from '#pages/base/translate.ts';
import { normalizeDirPath } from '#pages/core/files/directory-path.ts';
import { permissionManager, type PermissionRequest } from '../permissions/permission-manager.ts';
import type { Place } from './allowed-folders.ts';
import { shortName, toCheckedPath } from './checked-path.ts';

/** Asks for folders by their names. */
export function buildFolderPermissionMessage(paths: readonly string[]): string {
  const [first, second, third, ...others] = paths.map(shortName);
  if (!first) return t('folder_permission_modal_title');
  if (!second) return t('folder_permission_modal_desc_1', first);
  if (!third) return t('folder_permission_modal_desc_2', first, second);
  if (others.length === 0) return t('folder_permission_modal_desc_3', first, second, third);
  return t('folder_permission_modal_desc_3_plus', first, second, third, others.length);
}

/** Without repeats, and without what lies in another of them. */
function withoutInner(folders: readonly string[]): string[] {
  const all = [...new Set(folders)];
  return all.filter((folder) => !all.some((other) => folder.startsWith(`${other}/`)));
}

/** Asks for the folders of these places. One that could lie anywhere can be allowed for this call only. */
export function askForFolders(
  call: Pick<PermissionRequest, 'chatId' | 'toolCallId' | 'command'>,
  outside: readonly Place[],
): Promise<boolean> {
  const folderOf = (place: string) => toCheckedPath(normalizeDirPath(place));
  const unauthPaths = withoutInner(outside.flatMap(({ place }) => (place === null ? [] : [folderOf(place)])));
  const folders = withoutInner(outside.map(({ path, place }) => (place === null ? path : folderOf(place))));
  const title = t('folder_permission_modal_title');
  const content = buildFolderPermissionMessage(folders);
  return permissionManager.requestPermission({ ...call, title, content, folders, unauthPaths });
}
