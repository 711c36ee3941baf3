import { dirname } from 'node:path';
import type { FileWriteParams, FileWriteResult } from '#contract/bridge/file.ts';
import { answer } from './answer.ts';
import { inTurn } from './in-turn.ts';
import { ensureDir, replaceContent } from './replace-file.ts';
import { expandTilde } from './resolve-place.ts';

export const writeFileCommand = ({ file_path, content, create_dir = true, encoding = 'utf-8' }: FileWriteParams) =>
  answer<FileWriteResult>({ bytes_written: 0, file_path }, async () => {
    const path = expandTilde(file_path);
    if (typeof content !== 'string') throw new TypeError('content is not a text; write JSON as text, too');
    const bytes = Buffer.from(content, encoding as BufferEncoding);
    if (create_dir) await ensureDir(dirname(path));
    await inTurn(path, () => replaceContent(path, [bytes]));
    return { bytes_written: bytes.length, file_path: path };
  });
