import { writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { writeBeside } from '#main/modules/file/replace-file.ts';
import { logger } from '#main/utils/logger.ts';
import { makeFolder } from '#main/utils/make-folder.ts';

/** Answers whether the file is there: without it the agent gets the content itself, or hears that it is missing. */
export async function saveFile(what: string, path: string, content: string | Uint8Array): Promise<boolean> {
  try {
    await makeFolder(dirname(path));
    await writeBeside(path, (temporary) => writeFile(temporary, content));
    return true;
  } catch (error) {
    logger.error({ msg: `Failed to save ${what}:`, error });
    return false;
  }
}
