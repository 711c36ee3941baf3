// Texts that the agent writes come fifty times a second, each time a little longer, and a file reaches a megabyte. Joining
// two strings costs nothing, but to look into the result copies all of it first. So `extendText` remembers what it has
// added, and `addedTo` tells what is new: that costs the same however long the text has become.

interface Step {
  readonly before: string;
  readonly added: string;
  readonly text: string;
}

/** Enough for a reader that looks a few times a second, while several texts grow. */
const MOST_STEPS = 64;
const steps: Step[] = [];

export function extendText(before: string, added: string): string {
  if (added === '') return before;
  const text = before + added;
  steps.unshift({ before, added, text });
  steps.length = Math.min(steps.length, MOST_STEPS);
  return text;
}

/** What was added to a text last; nothing for one that hasn't grown lately. */
export const lastAdded = (text: string): string | undefined => steps.find((step) => step.text === text)?.added;

/** What a text says beyond a known one; nothing when it doesn't begin with it. */
export function addedTo(known: string, text: string): string | undefined {
  let added = '';
  let before = text;
  while (before.length > known.length) {
    // Strings of different lengths, and one and the same string, are compared without a look into them.
    const step = steps.find((candidate) => candidate.text === before);
    if (!step) return text.slice(0, known.length) === known ? text.slice(known.length) : undefined;
    added = step.added + added;
    before = step.before;
  }
  return before === known ? added : undefined;
}
