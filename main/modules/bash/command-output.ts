import { joinEnds, MAX_TOKENS } from '#main/utils/token.ts';

const MAX_CHARACTERS = MAX_TOKENS * 4;
export const MAX_BACKGROUND_OUTPUT_LINES = 5000;
const MAX_BACKGROUND_CHARACTERS = 16 * 1024 * 1024;
/** Interactive bash without a terminal begins with these two lines about it, in the user's language. */
const BASH_NOTICE = /^bash: .*\(-?\d+\): .*\nbash: .*(\n|$)/;

/** The output of a foreground command without its blank lines: as much of it as the answer can hold. */
export class OutputExcerpt {
  #start = '';
  #end = '';
  #length = 0;
  #isAtLineStart = true;

  add(block: string) {
    let text = block.includes('\n\n') ? block.replace(/\n{2,}/g, '\n') : block;
    if (this.#isAtLineStart && text.startsWith('\n')) text = text.slice(1);
    if (!text) return;
    this.#isAtLineStart = text.endsWith('\n');
    this.#length += text.length;
    // A few characters more than are answered, for the notice.
    if (this.#start.length < MAX_CHARACTERS * 1.1) this.#start += text;
    this.#end += text;
    if (this.#end.length > MAX_CHARACTERS * 2) this.#end = this.#end.slice(-MAX_CHARACTERS);
  }

  /** The text within the budget. */
  toString(): string {
    const notice = BASH_NOTICE.exec(this.#start)?.[0].length ?? 0;
    const lastBreak = this.#isAtLineStart && this.#length ? 1 : 0;
    const length = Math.max(0, this.#length - notice - lastBreak);
    const start = this.#start.slice(notice);
    if (length <= MAX_CHARACTERS) return start.slice(0, length);
    const end = lastBreak ? this.#end.slice(0, -1) : this.#end;
    return joinEnds(start, end, length / 4, MAX_TOKENS);
  }
}

/** The latest lines of a background shell, and how far they were read. */
export class OutputLines {
  readonly #name: string;
  #lines: string[] = [];
  #unfinished = '';
  #characters = 0;
  #read = 0;
  #wasTrimmed = false;

  constructor(name: 'stdout' | 'stderr') {
    this.#name = name;
  }

  add(block: string) {
    const pieces = (this.#unfinished + block).split('\n');
    this.#unfinished = pieces.pop() ?? '';
    // No answer could hold a longer line.
    if (this.#unfinished.length > MAX_CHARACTERS) pieces.push(this.#takeUnfinished());
    for (const piece of pieces) this.#append(piece);
    this.#trim();
  }

  #append(line: string) {
    if (!line) return;
    this.#lines.push(line);
    this.#characters += line.length;
  }

  #takeUnfinished(): string {
    const text = this.#unfinished;
    this.#unfinished = '';
    return text;
  }

  #trim() {
    let excess = Math.max(0, this.#lines.length - MAX_BACKGROUND_OUTPUT_LINES);
    let removed = this.#lines.slice(0, excess).reduce((sum, line) => sum + line.length, 0);
    while (this.#characters - removed > MAX_BACKGROUND_CHARACTERS) removed += this.#lines[excess++]?.length ?? 0;
    if (!excess) return;
    this.#lines.splice(0, excess);
    this.#characters -= removed;
    this.#read = Math.max(0, this.#read - excess);
    if (this.#wasTrimmed) return;
    this.#wasTrimmed = true;
    console.log(`[BashExecutor] Background process ${this.#name} buffer trimmed, removed ${excess} lines`);
  }

  /** The lines since the last read. Only a read without a filter moves on, so that it can't swallow what was left out. */
  readNew(filter: RegExp | undefined): string[] {
    if (this.#read === 0 && BASH_NOTICE.test(this.#lines.slice(0, 2).join('\n'))) this.#read = 2;
    const lines = this.#lines.slice(this.#read);
    if (filter) return [...lines, this.#unfinished].filter((line) => line && filter.test(line));
    // A question without a line break must be seen; what follows on its line is a line of its own.
    const unfinished = this.#takeUnfinished();
    this.#append(unfinished);
    this.#read = this.#lines.length;
    return unfinished ? [...lines, unfinished] : lines;
  }

  release() {
    this.#lines = [];
    this.#characters = 0;
    this.#read = 0;
  }
}
