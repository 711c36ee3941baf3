import type { Construct, Extension, State, TokenizeContext } from 'micromark-util-types';
import type { Processor } from 'unified';

/**
 * Paths stay as they are written: what stands between the tags of one, as in "src/__init__.py", and the backslashes of
 * Windows, which markdown takes for escapes before signs, as in "C:\Users\.config".
 */
export function plainFilePaths(this: Processor): void {
  const data = this.data() as { micromarkExtensions?: Extension[] };
  (data.micromarkExtensions ??= []).push({
    text: { [LESS_THAN]: taggedPath, [BACKSLASH]: windowsSign(PATH_IN_TEXT) },
    string: { [BACKSLASH]: windowsSign(ADDRESS) },
  });
}

const LESS_THAN = 60;
const BACKSLASH = 92;
const START = '<filepath>';
const END = '</filepath>';

const taggedPath: Construct = {
  name: 'taggedPath',
  tokenize(effects, ok, nok) {
    let text = '';
    const read: State = (code) => {
      if (code === null || code < 0) return nok(code);
      text += String.fromCharCode(code);
      if (text.length <= START.length ? !START.startsWith(text) : text.endsWith(START)) return nok(code);
      effects.consume(code);
      if (!text.endsWith(END)) return read;
      effects.exit('htmlTextData');
      effects.exit('htmlText');
      return ok;
    };
    return (code) => {
      effects.enter('htmlText');
      effects.enter('htmlTextData');
      return read(code);
    };
  },
};

const LONGEST_PATH = 260;
/** A path of Windows up to a backslash, where nothing else stands beside it. */
const ADDRESS = /^[a-z]:[^"|*?:]*$/i;
/**
 * The same within a sentence. Names hold blanks before a capital or number, as in "C:\Program Files (x86)"; behind all
 * others the sentence goes on, and a backslash is an escape, as in "In C:\Users the name is my\_name".
 */
const PATH_IN_TEXT = /(?:^|[^a-zA-Z\d])[a-zA-Z]:(?:\\(?:[^\s"|*?:，。；、]|(?<![\s.,;!]) (?=[\p{Lu}\d&-]|\(x?\d))*)?$/u;
/** Signs that names begin with, also "<your name>". Other brackets belong to formulas, two backslashes to an escape. */
const SIGN = /[!#-'+-.;<=@^-`{}~]/;

const windowsSign = (path: RegExp): Construct => ({
  name: 'windowsSign',
  tokenize(this: TokenizeContext, effects, ok, nok) {
    const end = this.now();
    const isInPath = () => {
      // Places are counted from the beginning of the line.
      const start = { ...end, _bufferIndex: Math.max(0, end._bufferIndex - LONGEST_PATH) };
      return path.test(this.sliceSerialize({ start, end }));
    };
    return (backslash) => {
      effects.enter('data');
      effects.consume(backslash);
      return (code) => {
        if (code === null || code < 0 || !SIGN.test(String.fromCharCode(code)) || !isInPath()) return nok(code);
        effects.consume(code);
        effects.exit('data');
        return ok;
      };
    };
  },
});
