/** What a shell sees in a text before it runs any of it. */

export interface Word {
  /** As it is written. */
  readonly source: string;
  readonly parts: readonly Part[];
}

export type Part = TextPart | VariablePart | OutputPart | ProcessPart | NumberPart;

interface TextPart {
  readonly type: 'text';
  readonly text: string;
  /** Quotes keep the shell from finding patterns, braces and "~" in it. */
  readonly isQuoted: boolean;
}

/** `$name`, or `${name…}` with what changes the value on its way. */
export interface VariablePart {
  readonly type: 'variable';
  readonly name: string;
  readonly isQuoted: boolean;
  /** `${#name}`, `${!name}`. */
  readonly prefix?: string;
  readonly index?: Word;
  readonly operator?: string;
  /** What follows the operator; of `${name/pattern/text}` the pattern. */
  readonly operand?: Word;
  readonly replacement?: Word;
}

/** `$(…)`: what the commands put out. */
interface OutputPart {
  readonly type: 'output';
  readonly script: Command;
  readonly isQuoted: boolean;
}

/** `<(…)`: a file that the commands write or read. */
interface ProcessPart {
  readonly type: 'process';
  readonly script: Command;
}

/** `$((…))` */
interface NumberPart {
  readonly type: 'number';
  readonly text: Word;
}

export interface Assignment {
  readonly name: string;
  readonly index?: Word;
  /** `+=` */
  readonly isAdded: boolean;
  /** Several words for a list. */
  readonly values: readonly Word[];
  readonly isList: boolean;
}

export interface Redirect {
  readonly operator: string;
  /** The number of the stream, where it is written. */
  readonly stream: string;
  readonly target: Word;
  /** The lines behind `<<`. */
  lines?: Word;
}

export interface SimpleCommand {
  readonly type: 'simple';
  readonly source: string;
  readonly assignments: readonly Assignment[];
  readonly words: readonly Word[];
  readonly redirects: readonly Redirect[];
}

export type Command =
  | SimpleCommand
  | { readonly type: 'sequence'; readonly steps: readonly { command: Command; isInBackground: boolean }[] }
  | { readonly type: 'chain'; readonly left: Command; readonly operator: '&&' | '||'; readonly right: Command }
  | { readonly type: 'pipeline'; readonly source: string; readonly commands: readonly Command[] }
  | { readonly type: 'negation'; readonly command: Command }
  | { readonly type: 'subshell'; readonly body: Command }
  | { readonly type: 'redirected'; readonly command: Command; readonly redirects: readonly Redirect[] }
  | { readonly type: 'branch'; readonly condition: Command; readonly body: Command; readonly otherwise?: Command }
  | { readonly type: 'loop'; readonly condition: Command; readonly body: Command }
  | { readonly type: 'for'; readonly name: string; readonly items?: readonly Word[]; readonly body: Command }
  | { readonly type: 'choice'; readonly words: readonly Word[]; readonly bodies: readonly Command[] }
  | { readonly type: 'function'; readonly name: string; readonly body: Command }
  /** `[[ … ]]` and `(( … ))`. */
  | { readonly type: 'test'; readonly source: string; readonly words: readonly Word[]; readonly isNumeric: boolean };

/** A text that the shell itself would refuse, or one that only some shells know how to read. */
export class UnreadableText extends Error {
  /** The line where the reading ended. */
  readonly line: string;

  constructor(text: string, at: number) {
    super('The text is no script');
    const start = text.lastIndexOf('\n', Math.min(at, text.length - 1) - 1) + 1;
    const end = text.indexOf('\n', start);
    this.line = text.slice(start, end < 0 ? undefined : end).trim();
  }
}
