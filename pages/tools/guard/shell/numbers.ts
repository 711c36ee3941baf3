import type { Run } from './run.ts';

/** Code that a shell finds in what should be a number: `a[$(rm x)]`. */
const CODE_IN_NUMBER = /\[[^\]]*(?:\$\(|`)/;

/** Commands that take numbers, or names with numbers in brackets. */
export const READS_NUMBERS = /^(?:test|\[\[?|let|declare|typeset|local|read|readarray|mapfile|unset|printf -v) /;

/** Notes numbers that would run something. A name among them stands for its value, which is read as a number again. */
export function checkNumbers(texts: readonly string[], { state, source }: Run, doubts: Set<string>): void {
  const names = texts.flatMap((text) => text.match(/[A-Za-z_]\w*/g) ?? []);
  const values = names.flatMap((name) => (state.variables.get(name) ?? []).flat());
  if ([...texts, ...values].some((text) => CODE_IN_NUMBER.test(text))) doubts.add(source);
}
