// A value is a text as far as the command tells it. Signs that nobody writes stand for what a text cannot hold.

/** What only the run will tell. */
export const UNKNOWN = '\u{E000}';
/** A place that the text knows, changed in a way that nobody followed. */
export const LOST_PLACE = `${UNKNOWN}\u{E007}`;
/** A file that comes from the network. */
export const FETCHED = `${UNKNOWN}\u{E008}`;
/** Where the shell cuts a value into several words. */
export const GAP = '\u{E001}';
/** Quotes around nothing, which are a word nevertheless. */
export const NOTHING = '\u{E002}';

export const isKnown = (value: string): boolean => !value.includes(UNKNOWN);

/** More than a text has that a person wrote. */
const MAX_VALUES = 300;
/** More than a system takes as a command. */
const LONGEST_VALUE = 1_000_000;

/** All texts that the parts make, each of which can have several values. */
export function joinValues(parts: readonly (readonly string[])[]): string[] {
  let texts = [''];
  for (const values of parts) {
    if (texts.length * values.length > MAX_VALUES) throw new RangeError('Too many values of one text');
    texts = texts.flatMap((text) => values.map((value) => text + value));
    if ((texts[0] ?? '').length > LONGEST_VALUE) throw new RangeError('Too long a value');
  }
  return [...new Set(texts)];
}

/** All lists that the items make. */
export function joinLists(items: readonly (readonly (readonly string[])[])[]): string[][] {
  let lists: string[][] = [[]];
  for (const choices of items) {
    if (lists.length * choices.length > MAX_VALUES) throw new RangeError('Too many readings of one command');
    const [first = [], ...others] = choices;
    const further = others.flatMap((choice) => lists.map((list) => [...list, ...choice]));
    // Most words can be read in one way; a long command would be copied for each.
    for (const list of lists) for (const word of first) list.push(word);
    lists = lists.concat(further);
  }
  return lists;
}
