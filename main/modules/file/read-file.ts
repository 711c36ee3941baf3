import type { FileHandle } from 'node:fs/promises';
import type { FileReadParams, FileReadResult } from '#contract/bridge/file.ts';
import { MAX_TOKENS, startOf, truncateTextByTokens } from '#main/utils/token.ts';
import { access, open, readFile, stat } from '#main/utils/user-files.ts';
import { answer } from './answer.ts';
import { mustBeFile } from './file-info.ts';
import { readLines } from './read-lines.ts';
import { expandTilde } from './resolve-place.ts';

const DEFAULT_LIMIT = 2000;
const MAX_LINE_LENGTH = 2000;
/** In characters. */
const BEGINNING = 8000;

function readFileWithLineNumbers(text: string, start: number): string {
  const shorten = (line: string) => (line.length > MAX_LINE_LENGTH ? `${startOf(line, MAX_LINE_LENGTH)}...` : line);
  return text
    .split('\n')
    .map((line, position) => `${start + position + 1}|${shorten(line)}`)
    .join('\n');
}

/** With it begins what Windows PowerShell writes when a command's output goes into a file. */
const UTF16_MARK = Buffer.from([0xff, 0xfe]);

async function isUtf16(file: FileHandle): Promise<boolean> {
  const { buffer } = await file.read(Buffer.alloc(2), 0, 2, 0);
  return buffer.equals(UTF16_MARK);
}

/** The same as `readLines` for a text in UTF-16. */
async function readUtf16Lines(file: FileHandle, first: number, end: number) {
  const lines = (await file.readFile('utf16le')).slice(1).split('\n');
  return { text: lines.slice(first, end).join('\n'), total: lines.length };
}

async function readText(path: string, { offset = 0, limit = DEFAULT_LIMIT, with_line_numbers }: FileReadParams) {
  const start = Math.max(0, Number(offset));
  const end = start + Math.max(0, Number(limit));
  const file = await open(path);
  try {
    const read = (await isUtf16(file)) ? readUtf16Lines : readLines;
    const { text, total } = await read(file, start, end);
    // Pictures and programs: an answer full of their signs would leave the agent no room for anything else.
    if (text.slice(0, BEGINNING).includes('\0')) throw new Error(`Not a text file: ${path}`);
    const lines_read = Math.max(0, Math.min(total, end) - start);
    const numbered = with_line_numbers && lines_read ? readFileWithLineNumbers(text, start) : text;
    const content = truncateTextByTokens(numbered, MAX_TOKENS);
    return { content, lines_read, total_lines: total, truncated: end < total || content !== numbered };
  } finally {
    await file.close();
  }
}

export const readFileCommand = (params: FileReadParams) =>
  answer<FileReadResult>({ content: '', lines_read: 0, total_lines: 0, truncated: false }, async () => {
    const path = expandTilde(params.file_path);
    await access(path).catch(() => {
      throw new Error(`File not found: ${path}`);
    });
    await mustBeFile(path);
    const { max_size: maxSize = Infinity } = params;
    if ((await stat(path)).size > maxSize) throw new Error(`The file is larger than ${maxSize} bytes: ${path}`);
    if (params.encoding !== 'base64') return readText(path, params);
    return { content: await readFile(path, 'base64'), lines_read: 1, total_lines: 1, truncated: false };
  });
