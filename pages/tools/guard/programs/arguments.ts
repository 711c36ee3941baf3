/** One argument of a program: a value alone, an option alone, or an option with its value. */
export interface Argument {
  readonly option: string;
  readonly value?: string;
}

/** Names of options, and how many words each takes. */
export type Options = ReadonlyMap<string, number>;

/** Reads a list such as `-e --regexp`. Behind "=" stands how many words follow, where it is not one. */
export const readOptions = (list = ''): Options =>
  new Map(
    list
      .split(' ')
      .filter(Boolean)
      .map((entry) => {
        const [name = '', count = 1] = entry.split('=');
        return [name, Number(count)];
      }),
  );

/** Long options can be shortened. */
export const isOption = (option: string, names: Options): boolean =>
  names.has(option) || (/^--\w{2}/.test(option) && [...names.keys()].some((name) => name.startsWith(option)));

interface OptionWord extends Argument {
  /** How many of the next words belong to it. */
  readonly following: number;
}

/** What one word says that begins with "-". Of `-xzf` the first letter counts that takes a value. */
export function readOption(word: string, taking: Options): OptionWord {
  const sign = word.indexOf('=');
  const name = sign > 0 ? word.slice(0, sign) : word;
  if (taking.has(name) || word.startsWith('--')) {
    return sign > 0
      ? { option: name, value: word.slice(sign + 1), following: 0 }
      : { option: name, following: taking.get(name) ?? 0 };
  }
  for (let at = 1; /\w/.test(word[at] ?? ''); at++) {
    const option = `-${word[at]}`;
    const rest = word.slice(at + 1);
    if (taking.has(option)) {
      return rest ? { option, value: rest, following: 0 } : { option, following: taking.get(option) ?? 1 };
    }
  }
  // Nobody described it, so what stands behind the letters may be its value.
  return { option: name, value: word.replace(/^-\w*=?/, '') || undefined, following: 0 };
}

/** Tells options from what they take, and both from the other words. */
export function readArguments(args: readonly string[], taking: Options): Argument[] {
  const found: Argument[] = [];
  for (let at = 0; at < args.length; at++) {
    const word = args[at] ?? '';
    if (word === '--') return [...found, ...args.slice(at + 1).map((value) => ({ option: '', value }))];
    if (!/^-./.test(word)) {
      found.push({ option: '', value: word });
      continue;
    }
    const { option, value, following } = readOption(word, taking);
    const values = args.slice(at + 1, at + 1 + following);
    if (values.length === 0) found.push({ option, value });
    else found.push(...values.map((next) => ({ option, value: next })));
    at += following;
  }
  return found;
}

/** The names under which a program finds its own input. */
export const STDIN = /^(?:-|\/dev\/(?:stdin|fd\/0))$/;
