import { constants } from 'node:buffer';
import type { FileHandle } from 'node:fs/promises';

const BLOCK_SIZE = 1024 * 1024;
const LINE_BREAK = 10;
const FOUR_LINE_BREAKS = 0x0a0a0a0a;
const LOW_BITS = 0x7f7f7f7f;

/** Looks at four bytes at a time, which makes reading the file the slower part. */
function countLineBreaks(block: Buffer): number {
  const words = new Uint32Array(block.buffer, block.byteOffset, block.length >> 2);
  let count = 0;
  for (const word of words) {
    const difference = word ^ FOUR_LINE_BREAKS;
    // The highest bit of each byte that does not differ, and no other.
    const equal = ~(((difference & LOW_BITS) + LOW_BITS) | difference | LOW_BITS);
    if (equal) count += ((equal >>> 7) & 1) + ((equal >>> 15) & 1) + ((equal >>> 23) & 1) + (equal >>> 31);
  }
  for (let index = words.length * 4; index < block.length; index++) if (block[index] === LINE_BREAK) count++;
  return count;
}

/** The place behind the line break with this number, counted from 1; 0 is the start of the block. */
function findLineStart(block: Buffer, number: number): number {
  let start = 0;
  for (let found = 0; found < number; found++) start = block.indexOf(LINE_BREAK, start) + 1;
  return start;
}

/** Reads the lines from `first` up to `end` (exclusive) and counts all; only the wanted ones are kept in memory. */
export async function readLines(
  file: FileHandle,
  first: number,
  end: number,
): Promise<{ text: string; total: number }> {
  const blocks = [Buffer.allocUnsafeSlow(BLOCK_SIZE), Buffer.allocUnsafeSlow(BLOCK_SIZE)] as const;
  const wanted: Buffer[] = [];
  let wantedLength = 0;
  // The number of the line that the current block begins in.
  let line = 0;
  let reading = file.read(blocks[0], 0, BLOCK_SIZE);
  for (let turn = 1; ; turn++) {
    const { bytesRead, buffer } = await reading;
    if (!bytesRead) break;
    // The next block is on its way while this one is looked at.
    reading = file.read(blocks[turn % 2 ? 1 : 0], 0, BLOCK_SIZE);
    const block = buffer.subarray(0, bytesRead);
    const lastLine = line + countLineBreaks(block);
    if (lastLine >= first && line < end) {
      const from = findLineStart(block, Math.max(0, first - line));
      const to = lastLine < end ? bytesRead : findLineStart(block, end - line);
      wanted.push(Buffer.from(block.subarray(from, to)));
      wantedLength += to - from;
      // No text can hold more; a file of one line can be larger than the memory.
      if (wantedLength > constants.MAX_STRING_LENGTH) throw new Error('The lines are too long to be read at once');
    }
    line = lastLine;
  }
  const bytes = Buffer.concat(wanted);
  // The break behind the last wanted line only ends it.
  const length = line >= end && bytes.length ? bytes.length - 1 : bytes.length;
  return { text: bytes.toString('utf8', 0, length), total: line + 1 };
}
