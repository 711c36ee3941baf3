import type { Construct, Extension, State, TokenizeContext } from 'micromark-util-types';
import type { Processor } from 'unified';

/**
 * Paths stay as they are written: what stands between the tags of one, as in "src/__init__.py", and the backslashes of
 * Windows, which markdown takes for escapes before signs, as in "C:\Users\.config".
 */
export function plainFilePaths(this: Processor): void {
  const data = this.data() as { micromarkExtensions?: Extension[] };
  const addresses = { [BACKSLASH]: windowsSign };
  (data.micromarkExtensions ??= []).push({ text: { [LESS_THAN]: taggedPath, ...addresses }, string: addresses });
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
/** Up to a backslash. Names may hold blanks, but don't end with one. */
const WINDOWS_PATH = /(?:^|[^a-z\d])[a-z]:(?:\\(?:[^"|*?:]*[^"|*?:\s])?)?$/i;
/** With which names begin, and "<your name>". Other brackets belong to formulas, two backslashes are an escaped one. */
const SIGN = /[!#-'+-.;<=@^-`{}~]/;

const windowsSign: Construct = {
  name: 'windowsSign',
  tokenize(this: TokenizeContext, effects, ok, nok) {
    const end = this.now();
    const isInPath = () => {
      // Places are counted from the beginning of the line.
      const start = { ...end, _bufferIndex: Math.max(0, end._bufferIndex - LONGEST_PATH) };
      return WINDOWS_PATH.test(this.sliceSerialize({ start, end }));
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
};
