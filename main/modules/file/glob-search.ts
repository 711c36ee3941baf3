import type { FileGlobParams, FileGlobResult } from '#contract/bridge/file.ts';
import { access } from '#main/utils/user-files.ts';
import { answer, mustBeText } from './answer.ts';
import { searchInThread } from './search-thread.ts';

/** Finds files by a pattern of their names, newest first. */
export const globSearchCommand = (params: FileGlobParams & { path: string }) =>
  answer<FileGlobResult>({ files: [], count: 0 }, async () => {
    const { pattern, path, limit } = params;
    mustBeText(pattern, 'pattern');
    console.log('[FileModule] Glob search: pattern=', pattern, 'path=', path, 'limit=', limit ?? 'none');
    await access(path).catch((error: unknown) => {
      console.error('[FileModule] Search path does not exist or not accessible:', error);
      throw new Error(`Search path not accessible: ${path}`);
    });
    const found = await searchInThread('glob', params).catch((error: unknown) => {
      console.error('[FileModule] Glob.sync failed:', error);
      throw new Error(`Glob search failed: ${error instanceof Error ? error.message : String(error)}`);
    });
    console.log(`[FileModule] Glob search completed: found ${found.count} files`);
    if (found.files.length < found.count) {
      console.log(`[FileModule] Files truncated by token limit: ${found.count} -> ${found.files.length}`);
    }
    return found;
  });
