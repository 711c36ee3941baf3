import type {
  FileEditParams,
  FileEditResult,
  FileMultiEditParams,
  FileMultiEditResult,
  FileTextEdit,
} from '#contract/bridge/file.ts';
import { readFile, stat } from '#main/utils/user-files.ts';
import { answer, FileFailure, mustBeText } from './answer.ts';
import { mustBeFile } from './file-info.ts';
import { inTurn } from './in-turn.ts';
import { type FilePart, readParts } from './read-parts.ts';
import { replaceContent } from './replace-file.ts';
import { expandTilde } from './resolve-place.ts';

type Parts = Iterable<FilePart> | AsyncIterable<FilePart>;

const LINE_FEED = 10;
const CARRIAGE_RETURN = 13;

/** The parts overlap by one byte. */
async function hasWindowsLineEnds(parts: Parts): Promise<boolean> {
  let hasLineEnds = false;
  for await (const { start, bytes } of parts) {
    for (let at = bytes.indexOf(LINE_FEED, start && 1); at >= 0; at = bytes.indexOf(LINE_FEED, at + 1)) {
      if (bytes[at - 1] !== CARRIAGE_RETURN) return false;
      hasLineEnds = true;
    }
  }
  return hasLineEnds;
}

/** Turns the texts of an edit into bytes of this file. Agents write "\n" also where every line ends in "\r\n". */
async function encoderFor(parts: Parts): Promise<(text: unknown, name: string) => Buffer> {
  const isWindows = await hasWindowsLineEnds(parts);
  return (text, name) => {
    mustBeText(text, name);
    return Buffer.from(isWindows ? text.replace(/\r?\n/g, '\r\n') : text);
  };
}

const UTF16_MARKS = ['\xff\xfe', '\xfe\xff'];

function isUtf8(bytes: Buffer): boolean {
  try {
    // The last character may go on in the next part.
    new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true });
    return true;
  } catch {
    return false;
  }
}

/** In a file of another encoding a text isn't found, and a new one would be damaged. ASCII is the same in most of them. */
async function mustTake(path: string, texts: string) {
  const isAscii = /^[\0-\x7f]*$/.test(texts);
  for await (const { bytes } of readParts(path)) {
    if (isAscii ? !UTF16_MARKS.includes(bytes.toString('latin1', 0, 2)) : isUtf8(bytes)) return;
    throw new FileFailure('The file is not in UTF-8: change it by a command that knows its encoding');
  }
}

/**
 * Where the text stands in the file's bytes, which may be of another encoding elsewhere. The parts overlap by its
 * length. Whoever doesn't mean all of them hears of a second one, even if it begins within the first.
 */
async function findPlaces(parts: Parts, text: Buffer, meansAll: boolean): Promise<number[]> {
  const places: number[] = [];
  if (!text.length) return places;
  let next = 0;
  for await (const { start, bytes } of parts) {
    for (let at = bytes.indexOf(text, Math.max(0, next - start)); at >= 0; at = bytes.indexOf(text, next - start)) {
      places.push(start + at);
      if (!meansAll && places.length > 1) return places;
      next = start + at + (meansAll ? text.length : 1);
    }
  }
  return places;
}

/** The file with other bytes at these places. */
async function* replaceAt(parts: Parts, places: readonly number[], length: number, replacement: Buffer) {
  let index = 0;
  let end = 0;
  for await (const { start, bytes } of parts) {
    const pieces: Buffer[] = [];
    const rest = (until?: number) => bytes.subarray(Math.max(0, end - start), until);
    for (let at = places[index]; at !== undefined && at < start + bytes.length; at = places[(index += 1)]) {
      pieces.push(rest(at - start), replacement);
      end = at + length;
    }
    yield pieces.length ? Buffer.concat([...pieces, rest()]) : rest();
  }
}

/** Replaces one exact text of a file, which must be the only one unless all are meant. */
export const editFileCommand = ({ file_path, old_string, new_string, replace_all = false }: FileEditParams) =>
  answer<FileEditResult>({ replacements: 0 }, async () => {
    const path = expandTilde(file_path);
    return inTurn(path, async () => {
      const { size, mtimeMs } = await mustBeFile(path);
      await mustTake(path, `${old_string}${new_string}`);
      const encode = await encoderFor(readParts(path, 1));
      const [old, replacement] = [encode(old_string, 'old_string'), encode(new_string, 'new_string')];
      const places = await findPlaces(readParts(path, old.length), old, replace_all);
      if (!replace_all && !places.length) throw new FileFailure('Old string not found in file');
      if (!replace_all && places.length > 1) {
        throw new FileFailure('Old string is not unique. Use replace_all: true or provide more context.');
      }
      await replaceContent(path, async function* edit() {
        yield* replaceAt(readParts(path), places, old.length, replacement);
        const now = await stat(path);
        // The places are those of the file as it was.
        if (now.size !== size || now.mtimeMs !== mtimeMs) throw new Error(`The file has changed meanwhile: ${path}`);
      });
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
      await mustBeFile(path);
      await mustTake(path, JSON.stringify(list));
      let whole: readonly FilePart[] = [{ start: 0, bytes: await readFile(path) }];
      const encode = await encoderFor(whole);
      const edit_results: NonNullable<FileMultiEditResult['edit_results']> = [];
      for (const [index, { old_str, new_str, replace_all }] of list.entries()) {
        const old = encode(old_str, `Edit ${index}: old_str`);
        const replacement = encode(new_str, `Edit ${index}: new_str`);
        const all = await findPlaces(whole, old, true);
        if (!replace_all && !all.length) throw new FileFailure(`Edit ${index}: Old string not found`, { edit_results });
        const places = replace_all ? all : all.slice(0, 1);
        // One part stays one.
        for await (const bytes of replaceAt(whole, places, old.length, replacement)) whole = [{ start: 0, bytes }];
        edit_results.push({ index, replacements: places.length, success: true });
      }
      await replaceContent(path, () => whole.map(({ bytes }) => bytes));
      return {
        total_replacements: edit_results.reduce((sum, { replacements }) => sum + replacements, 0),
        edit_results,
      };
    });
  });
