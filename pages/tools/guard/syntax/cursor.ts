import { type Command, type Redirect, UnreadableText } from './shell-syntax.ts';

/** A text that is being read, and the place reached in it. */
export class Cursor {
  readonly text: string;
  at = 0;
  /** Here-documents whose lines begin after the current one. */
  openHeres: Redirect[] = [];
  /** How many brackets are open here. */
  depth = 0;
  /** Reads commands up to what ends them: words can hold whole scripts. */
  readonly readCommands: (cursor: Cursor) => Command;

  constructor(text: string, readCommands: (cursor: Cursor) => Command) {
    this.text = text;
    this.readCommands = readCommands;
  }

  get sign(): string {
    return this.text[this.at] ?? '';
  }

  fail(): never {
    throw new UnreadableText(this.text, this.at);
  }

  /** Takes what matches here, if something does. The pattern has to be a sticky one. */
  take(pattern: RegExp): string | undefined {
    pattern.lastIndex = this.at;
    const found = pattern.exec(this.text)?.[0];
    if (found !== undefined) this.at += found.length;
    return found;
  }

  expect(text: string): void {
    if (!this.text.startsWith(text, this.at)) this.fail();
    this.at += text.length;
  }
}

/** All of a text. */
export function readAll(cursor: Cursor): Command {
  const script = cursor.readCommands(cursor);
  if (cursor.at < cursor.text.length) cursor.fail();
  return script;
}

/** More brackets in each other than a person writes. */
const MAX_DEPTH = 100;

/** The commands up to the bracket that closes them. */
export function readInner(cursor: Cursor): Command {
  if (++cursor.depth > MAX_DEPTH) throw new RangeError('Too many brackets in each other');
  const outer = cursor.openHeres;
  cursor.openHeres = [];
  const script = cursor.readCommands(cursor);
  cursor.expect(')');
  cursor.openHeres = outer;
  cursor.depth--;
  return script;
}
