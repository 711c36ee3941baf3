import type { Construct, Extension, TokenizeContext, Tokenizer } from 'micromark-util-types';
import type { Processor } from 'unified';

/**
 * Emphasis beside Chinese, Japanese and Korean. The rules of markdown expect a blank between a word and its neighbour:
 * by them the second mark of "**优点：**便宜" would end nothing, for it stands between a punctuation mark and a letter.
 */
export function cjkEmphasis(this: Processor): void {
  const data = this.data() as { micromarkExtensions?: Extension[] };
  (data.micromarkExtensions ??= []).push({ text: { [ASTERISK]: emphasis } });
}

const ASTERISK = 42;
const CJK = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u3000-\u303f\uff00-\uffef]/u;

/** What stands beside a mark decides whether it can begin or end an emphasis. */
type Kind = 'blank' | 'sign' | 'cjk' | 'letter';

function kindOf(code: number | null): Kind {
  if (code === null || code < 0) return 'blank';
  const character = String.fromCharCode(code);
  if (/\s/.test(character)) return 'blank';
  if (/[\p{P}\p{S}]/u.test(character)) return 'sign';
  return CJK.test(character) ? 'cjk' : 'letter';
}

/** Whether marks can begin an emphasis, and whether they can end one. */
function rolesOf(before: Kind, after: Kind): { opens: boolean; closes: boolean } {
  return {
    opens: after !== 'blank' && (after !== 'sign' || before !== 'letter'),
    closes: before !== 'blank' && (before !== 'sign' || after !== 'letter'),
  };
}

/** The same for marks in a text: underscores within a word are none. */
export function rolesOfMarks(sign: string, before: string, after: string): { opens: boolean; closes: boolean } {
  const [left, right] = [before, after].map((character) => kindOf(character ? character.charCodeAt(0) : null));
  const { opens, closes } = rolesOf(left ?? 'blank', right ?? 'blank');
  if (sign !== '_') return { opens, closes };
  return { opens: opens && (!closes || left === 'sign'), closes: closes && (!opens || right === 'sign') };
}

const tokenize: Tokenizer = function (effects, ok) {
  const before = kindOf(this.previous);
  return function start(code) {
    effects.enter('attentionSequence');
    return inside(code);
  };

  function inside(code: number | null): ReturnType<typeof ok> {
    if (code === ASTERISK) {
      effects.consume(code);
      return inside;
    }
    const token = effects.exit('attentionSequence');
    const { opens, closes } = rolesOf(before, kindOf(code));
    token._open = opens;
    token._close = closes;
    return ok(code);
  }
};

/** How marks become pairs stays the parser's own affair. */
function standardEmphasis({ parser }: TokenizeContext): Construct | undefined {
  const constructs = parser.constructs.insideSpan?.null as readonly Construct[] | undefined;
  return constructs?.find(({ name }) => name === 'attention');
}

const emphasis: Construct = {
  name: 'cjkEmphasis',
  tokenize,
  resolveAll: (events, context) => standardEmphasis(context)?.resolveAll?.(events, context) ?? events,
};
