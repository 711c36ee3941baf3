import { readFile } from 'node:fs/promises';
import type {
  FileEditParams,
  FileEditResult,
  FileMultiEditParams,
  FileMultiEditResult,
  FileTextEdit,
} from '#contract/bridge/file.ts';
import { answer, FileFailure } from './answer.ts';
import { mustBeFile } from './file-info.ts';
import { inTurn } from './in-turn.ts';
import { replaceContent } from './replace-file.ts';
import { expandTilde } from './resolve-place.ts';

async function readWhole(path: string): Promise<Buffer> {
  await mustBeFile(path);
  return readFile(path);
}

const LINE_FEED = 10;
const CARRIAGE_RETURN = 13;

function hasWindowsLineEnds(content: Buffer): boolean {
  let at = content.indexOf(LINE_FEED);
  if (at < 0) return false;
  for (; at >= 0; at = content.indexOf(LINE_FEED, at + 1)) if (content[at - 1] !== CARRIAGE_RETURN) return false;
  return true;
}

/** Turns the texts of an edit into bytes of this file. Agents write "\n" also where every line ends in "\r\n". */
function encoderFor(content: Buffer): (text: unknown, name: string) => Buffer {
  const isWindows = hasWindowsLineEnds(content);
  return (text, name) => {
    if (typeof text !== 'string') throw new FileFailure(`${name} is ${text === undefined ? 'missing' : 'not a text'}`);
    return Buffer.from(isWindows ? text.replace(/\r?\n/g, '\r\n') : text);
  };
}

/** Where the text stands in the file's bytes, which may be of another encoding elsewhere. */
function findAll(content: Buffer, text: Buffer): number[] {
  const places: number[] = [];
  if (!text.length) return places;
  for (let at = content.indexOf(text); at >= 0; at = content.indexOf(text, at + text.length)) places.push(at);
  return places;
}

function replaceAt(content: Buffer, places: readonly number[], length: number, replacement: Buffer): Buffer[] {
  const parts: Buffer[] = [];
  let end = 0;
  for (const at of places) {
    parts.push(content.subarray(end, at), replacement);
    end = at + length;
  }
  return [...parts, content.subarray(end)];
}

/** Replaces one exact text of a file, which must be the only one unless all are meant. */
export const editFileCommand = ({ file_path, old_string, new_string, replace_all = false }: FileEditParams) =>
  answer<FileEditResult>({ replacements: 0 }, async () => {
    const path = expandTilde(file_path);
    return inTurn(path, async () => {
      const content = await readWhole(path);
      const encode = encoderFor(content);
      const [old, replacement] = [encode(old_string, 'old_string'), encode(new_string, 'new_string')];
      const first = old.length ? content.indexOf(old) : -1;
      if (!replace_all && first < 0) throw new FileFailure('Old string not found in file');
      if (!replace_all && content.includes(old, first + 1)) {
        throw new FileFailure('Old string is not unique. Use replace_all: true or provide more context.');
      }
      const places = replace_all ? findAll(content, old) : [first];
      const parts = replaceAt(content, places, old.length, replacement);
      // One edit of a large file goes without a copy of it; a million edits must not be a million writes.
      await replaceContent(path, replace_all ? [Buffer.concat(parts)] : parts);
      return { replacements: places.length };
    });
  });

function readEdits(edits: FileMultiEditParams['edits']): readonly FileTextEdit[] {
  const list = typeof edits === 'string' ? (JSON.parse(edits) as unknown) : edits;
  if (!Array.isArray(list)) throw new TypeError('edits is not a list');
  return list as FileTextEdit[];
}

/** Applies edits one after the other, each to what the earlier ones left: all of them or none. */
export const multiEditFileCommand = ({ file_path, edits }: FileMultiEditParams) =>
  answer<FileMultiEditResult>({ total_replacements: 0, edit_results: [] }, async () => {
    const path = expandTilde(file_path);
    const list = readEdits(edits);
    return inTurn(path, async () => {
      let content = await readWhole(path);
      const encode = encoderFor(content);
      const edit_results: NonNullable<FileMultiEditResult['edit_results']> = [];
      for (const [index, { old_str, new_str, replace_all }] of list.entries()) {
        const old = encode(old_str, `Edit ${index}: old_str`);
        const replacement = encode(new_str, `Edit ${index}: new_str`);
        const all = findAll(content, old);
        if (!replace_all && !all.length) throw new FileFailure(`Edit ${index}: Old string not found`, { edit_results });
        const places = replace_all ? all : all.slice(0, 1);
        content = Buffer.concat(replaceAt(content, places, old.length, replacement));
        edit_results.push({ index, replacements: places.length, success: true });
      }
      await replaceContent(path, [content]);
      return {
        total_replacements: edit_results.reduce((sum, { replacements }) => sum + replacements, 0),
        edit_results,
      };
    });
  });
