import type { Stats } from 'node:fs';
import { basename } from 'node:path';
import type { FileInfo, FilePathParams, FileStatResult } from '#contract/bridge/file.ts';
import { lstat, stat } from '#main/utils/user-files.ts';
import { answer } from './answer.ts';
import { expandTilde } from './resolve-place.ts';

/** `stats` are those of the file that the path leads to. */
export function describeFile(path: string, stats: Stats, isLink: boolean): FileInfo {
  return {
    name: basename(path),
    path,
    size: stats.size,
    is_directory: stats.isDirectory(),
    is_file: stats.isFile(),
    is_symbolic_link: isLink,
    created_at: stats.birthtime,
    modified_at: stats.mtime,
    accessed_at: stats.atime,
    mode: stats.mode,
  };
}

export async function getFileInfo(givenPath: string): Promise<FileInfo> {
  const path = expandTilde(givenPath);
  const [target, itself] = await Promise.all([stat(path), lstat(path)]);
  return describeFile(path, target, itself.isSymbolicLink());
}

/** Reading a pipe could wait forever, and a device may have no end. */
export async function mustBeFile(path: string): Promise<Stats> {
  const stats = await stat(path);
  if (!stats.isFile()) throw new Error(`Not a file: ${path}`);
  return stats;
}

export const statFileCommand = ({ file_path }: FilePathParams) =>
  answer<FileStatResult>({ info: {} }, async () => ({ info: await getFileInfo(file_path) }));
