import type { Construct, Extension, State } from 'micromark-util-types';
import type { Processor } from 'unified';

/** What stands between the tags of a file path is no markdown: "src/__init__.py" and "C:\Users\.config" stay as they are. */
export function plainFilePaths(this: Processor): void {
  const data = this.data() as { micromarkExtensions?: Extension[] };
  (data.micromarkExtensions ??= []).push({ text: { [LESS_THAN]: filePath } });
}

const LESS_THAN = 60;
const START = '<filepath>';
const END = '</filepath>';

const filePath: Construct = {
  name: 'filePath',
  tokenize(effects, ok, nok) {
    let text = '';
    const read: State = (code) => {
      if (code === null || code < 0) return nok(code);
      text += String.fromCharCode(code);
      if (text.length <= START.length && !START.startsWith(text)) return nok(code);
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
