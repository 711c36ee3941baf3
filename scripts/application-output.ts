import { createWriteStream, mkdirSync, type WriteStream } from 'node:fs';
import { dirname } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';

/** The runtime marks such lines so. */
const FOR_THE_USER = '» ';

/** What Electron says when it refuses to start, and what the user can do. */
const REFUSALS: readonly (readonly [said: RegExp, advice: string])[] = [
  [
    /SUID sandbox helper|No usable sandbox/,
    "This system doesn't let Electron's sandbox start. Allow it with this command, then start again:\n" +
      'sudo sh -c "cd node_modules/electron/dist && chown root chrome-sandbox && chmod 4755 chrome-sandbox"',
  ],
];

/** Keeps what the application and its service write to their consoles in a file, and shows only what is for the user. */
export class ApplicationOutput {
  readonly file: string;
  readonly #kept: WriteStream;
  #lastLines: readonly string[] = [];
  /** Why the application refused to start, and what helps; nothing if it didn't say. */
  reason: string | undefined;

  constructor(file: string) {
    this.file = file;
    mkdirSync(dirname(file), { recursive: true });
    this.#kept = createWriteStream(file);
  }

  keep(...streams: readonly (Readable | null)[]): void {
    for (const stream of streams) {
      if (stream) createInterface({ input: stream }).on('line', (line) => this.#take(line));
    }
  }

  #take(line: string): void {
    this.#kept.write(`${line}\n`);
    this.#lastLines = [...this.#lastLines, line].slice(-3);
    this.reason ??= REFUSALS.find(([said]) => said.test(line))?.[1];
    if (line.startsWith(FOR_THE_USER)) console.log(line.slice(FOR_THE_USER.length));
  }

  /** Why it ended, as far as it said so. */
  get lastWords(): string {
    return this.#lastLines.join('\n');
  }
}
