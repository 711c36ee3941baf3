import { join, sep } from 'node:path';
import type { FileInfo, FileListParams, FileListResult } from '#contract/bridge/file.ts';
import { MAX_TOKENS } from '#main/utils/token.ts';
import { opendir, readdir } from '#main/utils/user-files.ts';
import { answer } from './answer.ts';
import { getFileInfo } from './file-info.ts';
import { expandTilde } from './resolve-place.ts';
import { searchInThread } from './search-thread.ts';

/** To look at more entries here would keep all windows waiting. */
const MANY = 1000;

async function listEntries(folder: string, showHidden: boolean): Promise<FileInfo[]> {
  const names = (await readdir(folder)).filter((name) => showHidden || !name.startsWith('.'));
  if (names.length > MANY) return searchInThread('list', { path: folder, glob: '*', show_hidden: showHidden });
  // A link to nothing, or what has just been removed, is left out.
  const infos = await Promise.all(names.map((name) => getFileInfo(join(folder, name)).catch(() => undefined)));
  return infos.filter((info) => info !== undefined);
}

/** As many entries as an agent can read: the outermost ones, where they are too many. */
function fit(items: FileInfo[]): FileInfo[] {
  let length = 0;
  const end = items.findIndex((item) => (length += JSON.stringify(item).length) > MAX_TOKENS * 4);
  if (end < 0) return items;
  const depths = [...Map.groupBy(items, ({ path }) => path.split(sep).length)];
  return depths
    .toSorted(([one], [other]) => one - other)
    .flatMap(([, same]) => same)
    .slice(0, end);
}

export const listDirectoryCommand = (params: FileListParams) =>
  answer<FileListResult>({ items: [], count: 0 }, async () => {
    const path = expandTilde(params.path);
    // A search finds nothing in a folder that isn't there, and says no more.
    await (await opendir(path)).close();
    const isDeep = params.recursive || params.glob;
    const items = isDeep
      ? await searchInThread('list', { ...params, path })
      : await listEntries(path, params.show_hidden ?? false);
    const kept = params.for_user ? items : fit(items);
    return { items: kept, count: items.length, ...(kept.length < items.length && { truncated: true }) };
  });
