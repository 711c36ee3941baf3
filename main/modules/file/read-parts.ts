import { open } from '#main/utils/user-files.ts';

const PART_SIZE = 1024 * 1024;

export interface FilePart {
  /** Where the part begins in the file. */
  readonly start: number;
  readonly bytes: Buffer;
}

/**
 * Goes through a file within the memory of one part: to get memory for all of a large file takes longer than to read it.
 * So a part holds only until the next one is asked for. Each begins with the last bytes of the one before.
 */
export async function* readParts(path: string, overlap = 0): AsyncGenerator<FilePart> {
  const file = await open(path);
  try {
    const memory = Buffer.allocUnsafeSlow(overlap + PART_SIZE);
    let start = 0;
    let kept = 0;
    for (;;) {
      const { bytesRead } = await file.read(memory, kept, PART_SIZE, start + kept);
      if (!bytesRead) return;
      const bytes = memory.subarray(0, kept + bytesRead);
      yield { start, bytes };
      kept = Math.min(overlap, bytes.length);
      start += bytes.length - kept;
      bytes.copyWithin(0, bytes.length - kept);
    }
  } finally {
    await file.close();
  }
}
