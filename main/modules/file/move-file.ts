import { dirname, sep } from 'node:path';
import type { FileAnswer, FileMoveParams, FilePathParams } from '#contract/bridge/file.ts';
import { copyFile, lstat, rename, rm } from '#main/utils/user-files.ts';
import { answer } from './answer.ts';
import { mustBeFile } from './file-info.ts';
import { ensureDir, writeBeside } from './replace-file.ts';
import { expandTilde, resolvePlace, withoutLastSlash } from './resolve-place.ts';

const itself = (path: string) => withoutLastSlash(expandTilde(path));

async function prepareTarget({ target_path, overwrite = false }: FileMoveParams): Promise<string> {
  const target = itself(target_path);
  const exists = await lstat(target).then(
    () => true,
    () => false,
  );
  if (exists && !overwrite) throw new Error('Target file already exists');
  await ensureDir(dirname(target));
  return target;
}

export const deleteFileCommand = ({ file_path }: FilePathParams) =>
  answer<FileAnswer>({}, async () => {
    const path = itself(file_path);
    const isFolder = (await lstat(path)).isDirectory();
    await rm(path, { recursive: isFolder, force: isFolder });
    return {};
  });

export const moveFileCommand = (params: FileMoveParams) =>
  answer<FileAnswer>({}, async () => {
    await rename(itself(params.source_path), await prepareTarget(params));
    return {};
  });

export const copyFileCommand = (params: FileMoveParams) =>
  answer<FileAnswer>({}, async () => {
    const source = expandTilde(params.source_path);
    await mustBeFile(source);
    const target = await resolvePlace(await prepareTarget(params));
    await writeBeside(target, (temporary) => copyFile(source, temporary));
    return {};
  });

/** `trashItem` is the system's own way of deleting. Windows wants its own separators there. */
export const trashFileCommand = ({ file_path }: FilePathParams, trashItem: (path: string) => Promise<void>) =>
  answer<FileAnswer>({}, async () => {
    await trashItem(itself(file_path).replaceAll('/', sep));
    return {};
  });
