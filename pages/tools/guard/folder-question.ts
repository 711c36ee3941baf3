import { t } from '#pages/base/translate.ts';
import { normalizeDirPath } from '#pages/core/files/directory-path.ts';
import { permissionManager, type PermissionRequest } from '../permissions/permission-manager.ts';
import type { Question } from '../permissions/question.ts';
import { findOutside, type FolderRules, type PathToCheck, type Place } from './allowed-folders.ts';
import { findKinds } from './find-kinds.ts';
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

const folderOf = (place: string) => toCheckedPath(normalizeDirPath(place));

/** What consent to these places allows. One that could lie anywhere can be allowed for this call only. */
export function folderGrant(outside: readonly Place[]): Pick<Question, 'unauthPaths' | 'isOnlyForNow'> {
  const places = outside.flatMap(({ place }) => (place === null ? [] : [folderOf(place)]));
  return {
    unauthPaths: withoutInner(places),
    ...(places.length < outside.length && { isOnlyForNow: true }),
  };
}

/** The question for the folders of these places, or for files that are allowed by themselves. */
export async function folderQuestion(outside: readonly Place[]): Promise<Question> {
  const paths = withoutInner(outside.map(({ path, place }) => (place === null ? path : folderOf(place))));
  const kinds = new Set((await findKinds(paths)).values());
  const question = { paths, ...folderGrant(outside) };
  if (!kinds.has('file') && !kinds.has('nothing')) {
    return { title: t('folder_permission_modal_title'), content: buildFolderPermissionMessage(paths), ...question };
  }
  const names = paths.map(shortName).join(', ');
  const isFile = paths.length === 1 && kinds.has('file');
  const content = isFile ? t('file_permission_modal_desc', names) : t('place_permission_modal_desc', names);
  return { title: t('file_permission_modal_title'), content, ...question };
}

/** A question can wait for hours, in which a link can be led elsewhere: what is not where it was is asked about again. */
export const nameOf = ({ path, place }: Place): string => place ?? path;

/** Answers whether a call may touch its paths, and asks the user where they lead out of the allowed folders. */
export function makeFolderCheck(
  call: Pick<PermissionRequest, 'chatId' | 'toolCallId' | 'eventId'>,
  paths: readonly PathToCheck[],
  rules?: FolderRules,
) {
  const allowed = new Set<string>();
  const find = async () =>
    (await findOutside(call.chatId, paths, rules)).filter((place) => !allowed.has(nameOf(place)));
  return async function mayTouch(): Promise<boolean> {
    const outside = await find();
    if (outside.length === 0) return true;
    const isOpen = async () => (await find()).length > 0;
    if (!(await permissionManager.requestPermission({ ...call, ...(await folderQuestion(outside)) }, isOpen)))
      return false;
    for (const place of outside) allowed.add(nameOf(place));
    return mayTouch();
  };
}
