import { createWriteStream, mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';

const FOR_THE_USER = '[runtime] ';

/** Keeps what the application and its service write to their consoles in a file, and shows only what is for the user. */
export class ApplicationOutput {
  readonly file: string;
  #lastLines: readonly string[] = [];

  constructor(file: string) {
    this.file = file;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, '');
  }

  keep(...streams: readonly (Readable | null)[]): void {
    // Appending, because a second start in the same data folder writes here as well.
    const kept = createWriteStream(this.file, { flags: 'a' });
    for (const stream of streams) {
      if (!stream) continue;
      createInterface({ input: stream }).on('line', (line) => {
        kept.write(`${line}\n`);
        this.#lastLines = [...this.#lastLines, line].slice(-3);
        if (line.startsWith(FOR_THE_USER)) console.log(line.slice(FOR_THE_USER.length));
      });
    }
  }

  /** Why it ended, as far as it said so. */
  get lastWords(): string {
    return this.#lastLines.join('\n');
  }
}
