import { readAnsiText } from '../syntax/ansi-text.ts';
import { changeValue } from './change-value.ts';
import type { Run } from './run.ts';
import { isKnown, joinValues, LOST_PLACE, UNKNOWN } from './text-values.ts';

/** Gathers what commands put out. */
export class Output {
  texts: readonly string[] = [''];

  add(texts: readonly string[]): void {
    try {
      this.texts = joinValues([this.texts, texts]);
    } catch {
      // One text with all words of the others.
      this.texts = [[...new Set([...this.texts, ...texts].flatMap((text) => text.split(/\s+/)))].join(' ') + UNKNOWN];
    }
  }
}

/** Programs that put out what they read, or parts of it. */
const FILTER = /^(?:awk|cut|fmt|fold|g?sed|grep|egrep|head|jq|rev|rg|sort|tac|tail|tr|uniq|xxd|sponge|base64)$/;

function readFormat(args: readonly string[]): string[] {
  const [format = '', ...values] = args;
  if (!isKnown(format)) return [UNKNOWN];
  const texts: string[] = [];
  let at = 0;
  do {
    const start = at;
    texts.push(
      readAnsiText(format).replace(/%(?:%|[-+ #0]*\d*(?:\.\d+)?([a-zA-Z]))/g, (all, letter?: string) => {
        if (!letter) return '%';
        const value = values[at++] ?? '';
        if (letter === 'b') return readAnsiText(value);
        return /[sqdiu]/.test(letter) && !/\./.test(all) ? value : UNKNOWN;
      }),
    );
    if (at === start) break;
  } while (at < values.length);
  return [texts.join('')];
}

const folderOf = (path: string): string => {
  const folder = changeValue(path.replace(/(?<=.)\/+$/, ''), '%', '/*');
  return path.includes('/') ? folder || '/' : '.';
};

/** What a program puts out, as far as the text tells. */
export function findOutput(
  name: string,
  args: readonly string[],
  { input, state }: Pick<Run, 'input' | 'state'>,
): readonly string[] {
  const words = args.filter((word) => !/^-./.test(word));
  const [first = ''] = words;
  switch (name) {
    case 'echo': {
      const start = args.findIndex((word) => !/^-[neE]+$/.test(word));
      const text = args.slice(start < 0 ? args.length : start).join(' ');
      return [`${args.slice(0, start).some((word) => word.includes('e')) ? readAnsiText(text) : text}\n`];
    }
    case 'printf':
      return args[0] === '-v' ? [''] : readFormat(args[0] === '--' ? args.slice(1) : args);
    case 'dirname':
      return [isKnown(first) ? `${folderOf(first)}\n` : UNKNOWN];
    case 'basename':
      return [isKnown(first) ? `${first.replace(/\/+$/, '').split('/').at(-1)}\n` : UNKNOWN];
    case 'realpath':
    case 'readlink':
    case 'which':
    case 'greadlink':
      return [`${words.join('\n')}\n`];
    case 'git':
      return args.includes('--show-toplevel') ? state.folders : [UNKNOWN];
    case 'pwd':
      return state.folders.map((folder) => `${folder}\n`);
    case 'cat':
    case 'tee':
      return name === 'tee' || words.length === 0 || first === '-' ? input : [UNKNOWN];
    case 'test':
    case '[':
    case 'true':
    case ':':
    case 'mkdir':
    case 'touch':
    case 'sleep':
      return [''];
    default:
      if (!FILTER.test(name) || input.includes(UNKNOWN)) return [UNKNOWN];
      // It can change them, too.
      return [...input, input.some((text) => /^[/~]/.test(text)) ? LOST_PLACE : UNKNOWN];
  }
}
