import { createHash } from 'node:crypto';
import { dirname } from 'node:path';
import type { FileWriteParams, FileWriteResult } from '#contract/bridge/file.ts';
import { readFile } from '#main/utils/user-files.ts';
import { answer, FileFailure } from './answer.ts';
import { inTurn } from './in-turn.ts';
import { ensureDir, replaceContent } from './replace-file.ts';
import { expandTilde } from './resolve-place.ts';

export const writeFileCommand = (params: FileWriteParams) => {
  const { file_path, content, create_dir = true, encoding = 'utf-8', expected_sha256: expected } = params;
  return answer<FileWriteResult>({ bytes_written: 0, file_path }, async () => {
    const path = expandTilde(file_path);
    if (typeof content !== 'string') throw new TypeError('content is not a text; write JSON as text, too');
    const bytes = Buffer.from(content, encoding as BufferEncoding);
    if (create_dir) await ensureDir(dirname(path));
    await inTurn(path, async () => {
      if (expected !== undefined) await mustHave(path, expected);
      await replaceContent(path, () => [bytes]);
    });
    return { bytes_written: bytes.length, file_path: path };
  });
};

/** Asked within the turn of the file: between the question and the writing nobody else changes it. */
async function mustHave(path: string, expected: string | null) {
  const content = await readFile(path).catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return null;
    throw error;
  });
  if ((content && createHash('sha256').update(content).digest('hex')) === expected) return;
  throw new FileFailure(`The file has changed meanwhile: ${path}`, { has_changed: true });
}
