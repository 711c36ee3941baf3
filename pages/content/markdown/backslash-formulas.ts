// Brings the names of the parts of a formula.
import type {} from 'micromark-extension-math';
import type { Code, Construct, Extension, State, TokenizeContext } from 'micromark-util-types';
import type { Processor } from 'unified';
import { readsAsFormula } from './reads-as-formula.ts';

/**
 * Formulas between "\(" and "\)", and between "\[" and "\]", which stand on lines of their own. They come out under the
 * names of those between dollar signs, so that all are drawn alike.
 */
export function backslashFormulas(this: Processor): void {
  const data = this.data() as { micromarkExtensions?: Extension[] };
  const text = { [BACKSLASH]: [formula(ROUND), formula(SQUARE)] };
  (data.micromarkExtensions ??= []).push({ text, flow: { [BACKSLASH]: formulaOfLines } });
}

const BACKSLASH = 92;
const BACKTICK = 96;
const ROUND = { open: 40, close: 41 };
const SQUARE = { open: 91, close: 93 };

const isLineEnd = (code: Code): boolean => code !== null && code < -2;
const isBlank = (code: Code): boolean => code === 32 || code === -1 || code === -2;
/** The sentence goes on or ends behind a formula that has a line of its own: the sign stays with it. */
const isPunctuation = (code: Code): boolean => code !== null && code > 0 && '.,;:'.includes(String.fromCharCode(code));

/** One that stands within a paragraph. */
const formula = (brackets: typeof ROUND): Construct => ({
  name: 'backslashFormula',
  tokenize(this: TokenizeContext, effects, ok, nok) {
    let start = this.now();

    const between: State = (code) => {
      // Code comes first, and no formula stands in another: nothing is read twice.
      if (code === null || code === BACKTICK) return nok(code);
      if (isLineEnd(code)) {
        effects.enter('lineEnding');
        effects.consume(code);
        effects.exit('lineEnding');
        return between;
      }
      if (code !== BACKSLASH) {
        effects.enter('mathTextData');
        return data(code);
      }
      const end = this.now();
      const token = effects.enter('mathTextSequence');
      effects.consume(code);
      return (next) => {
        if (next === brackets.open) return nok(next);
        if (next === brackets.close) {
          if (!readsAsFormula(this.sliceSerialize({ start, end }), brackets === SQUARE)) return nok(next);
          effects.consume(next);
          effects.exit('mathTextSequence');
          return after;
        }
        token.type = 'mathTextData';
        if (next !== BACKSLASH) return data(next);
        effects.consume(next);
        return data;
      };
    };
    const data: State = (code) => {
      if (code === null || code === BACKTICK || code === BACKSLASH || isLineEnd(code)) {
        effects.exit('mathTextData');
        return between(code);
      }
      effects.consume(code);
      return data;
    };
    const after: State = (code) => {
      const belongsToIt = brackets === SQUARE && isPunctuation(code);
      if (belongsToIt) {
        effects.enter('mathTextData');
        effects.consume(code);
        effects.exit('mathTextData');
      }
      effects.exit('mathText');
      return belongsToIt ? ok : ok(code);
    };

    return (backslash) => {
      effects.enter('mathText');
      effects.enter('mathTextSequence');
      effects.consume(backslash);
      return (code) => {
        if (code !== brackets.open) return nok(code);
        effects.consume(code);
        effects.exit('mathTextSequence');
        start = this.now();
        return between;
      };
    };
  },
});

/** One of several lines, which may look like the marks of a list or a quotation. */
const formulaOfLines: Construct = {
  name: 'backslashFormulaOfLines',
  concrete: true,
  tokenize(this: TokenizeContext, effects, ok, nok) {
    let firstLine = '';
    let isFirstLine = true;

    const nextLine: Construct = {
      partial: true,
      tokenize: (_effects, yes, no) => (code) => {
        effects.enter('lineEnding');
        effects.consume(code);
        effects.exit('lineEnding');
        return (next) => (this.parser.lazy[this.now().line] ? no(next) : yes(next));
      },
    };
    const between: State = (code) => {
      if (code === null) return nok(code);
      if (isLineEnd(code)) {
        if (isFirstLine && firstLine.trim() && !readsAsFormula(firstLine, true)) return nok(code);
        if (this.interrupt) return ok(code);
        isFirstLine = false;
        return effects.attempt(nextLine, between, nok)(code);
      }
      if (code !== BACKSLASH) {
        effects.enter('mathFlowValue');
        return data(code);
      }
      const token = effects.enter('mathFlowFenceSequence');
      effects.consume(code);
      if (isFirstLine) firstLine += '\\';
      return (next) => {
        // What ends in its first line is read within the paragraph.
        if (next === SQUARE.open || (next === SQUARE.close && isFirstLine)) return nok(next);
        if (next === SQUARE.close) {
          effects.consume(next);
          effects.exit('mathFlowFenceSequence');
          return after;
        }
        token.type = 'mathFlowValue';
        if (next !== BACKSLASH) return data(next);
        effects.consume(next);
        return data;
      };
    };
    const data: State = (code) => {
      if (code === null || code === BACKSLASH || isLineEnd(code)) {
        effects.exit('mathFlowValue');
        return between(code);
      }
      effects.consume(code);
      if (isFirstLine) firstLine += code < 0 ? ' ' : String.fromCharCode(code);
      return data;
    };
    const after: State = (code) => {
      if (code === null || isLineEnd(code)) {
        effects.exit('mathFlow');
        return ok(code);
      }
      if (!isBlank(code) && !isPunctuation(code)) return nok(code);
      effects.enter('mathFlowValue');
      effects.consume(code);
      effects.exit('mathFlowValue');
      return after;
    };

    return (backslash) => {
      effects.enter('mathFlow');
      effects.enter('mathFlowFence');
      effects.enter('mathFlowFenceSequence');
      effects.consume(backslash);
      return (code) => {
        if (code !== SQUARE.open) return nok(code);
        effects.consume(code);
        effects.exit('mathFlowFenceSequence');
        effects.exit('mathFlowFence');
        return between;
      };
    };
  },
};
