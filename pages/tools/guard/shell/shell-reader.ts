import type { Command } from '../syntax/shell-syntax.ts';
import { Output } from './outputs.ts';
import { type Run, unchanged } from './run.ts';
import {
  forgetChanged,
  joinOutcomes,
  joinStates,
  type Outcome,
  setVariable,
  type ShellState,
  stateAfter,
  type Values,
} from './shell-state.ts';
import { SimpleCommandReader } from './simple-commands.ts';
import { isKnown, joinLists } from './text-values.ts';

/** Rounds of a loop after which it is taken for endless. */
const MAX_ROUNDS = 30;
/** Rounds in which variables are followed. */
const FIRST_ROUNDS = 3;

type Of<Type extends Command['type']> = Extract<Command, { type: Type }>;

/** Follows a script in its order, with the folder and the variables that each command would find. Runs nothing. */
export class ShellReader extends SimpleCommandReader {
  protected follow(command: Command, run: Run): Outcome {
    switch (command.type) {
      case 'simple':
        return this.followSimple(command, run);
      case 'sequence':
        return this.#followSequence(command, run);
      case 'chain':
        return this.#followChain(command, run);
      case 'pipeline':
        return this.#followPipeline(command, run);
      case 'negation': {
        const { done, failed } = this.follow(command.command, run);
        return { done: failed, failed: done };
      }
      case 'subshell':
        this.follow(command.body, run);
        return unchanged(run);
      case 'redirected':
        return this.redirect(command.redirects, run, (inner) => this.follow(command.command, inner));
      case 'branch':
        return this.#followBranch(command, run);
      case 'loop':
        return this.#followLoop(run, (state) => {
          const after = stateAfter(this.follow(command.condition, { ...run, state }));
          return after && stateAfter(this.follow(command.body, { ...run, state: after }));
        });
      case 'for':
        return this.#followFor(command, run);
      case 'choice':
        for (const word of command.words) this.wordsOf(run).readText(word);
        return command.bodies.map((body) => this.follow(body, run)).reduce(joinOutcomes, unchanged(run));
      case 'function':
        return this.define(command.name, command.body, run);
      case 'test':
        return this.#followTest(command, run);
    }
  }

  #followSequence({ steps }: Of<'sequence'>, run: Run): Outcome {
    let outcome: Outcome = { done: run.state };
    for (const { command, isInBackground } of steps) {
      const state = stateAfter(outcome);
      if (!state) break;
      outcome = this.follow(command, { ...run, state });
      // What runs in the background changes its own shell only.
      if (isInBackground) outcome = { done: state };
    }
    return outcome;
  }

  #followChain({ left, operator, right }: Of<'chain'>, run: Run): Outcome {
    const { done, failed } = this.follow(left, run);
    const next = operator === '&&' ? done : failed;
    const after = next ? this.follow(right, { ...run, state: next }) : {};
    return operator === '&&'
      ? { done: after.done, failed: joinStates(after.failed, failed) }
      : { done: joinStates(done, after.done), failed: after.failed };
  }

  #followPipeline({ commands, source }: Of<'pipeline'>, run: Run): Outcome {
    let { input } = run;
    let outcome = unchanged(run);
    for (const [index, command] of commands.entries()) {
      const output = index === commands.length - 1 ? run.output : new Output();
      outcome = this.follow(command, { ...run, input, output, inputSource: index > 0 ? source : run.inputSource });
      input = output.texts;
    }
    // Some shells run the last command themselves.
    return joinOutcomes(unchanged(run), outcome);
  }

  #followBranch({ condition, body, otherwise }: Of<'branch'>, run: Run): Outcome {
    const { done, failed } = this.follow(condition, run);
    return joinOutcomes(
      done ? this.follow(body, { ...run, state: done }) : {},
      failed && otherwise ? this.follow(otherwise, { ...run, state: failed }) : { done: failed },
    );
  }

  /** Goes round until nothing new comes of it. */
  #followLoop(run: Run, round: (state: ShellState) => ShellState | undefined): Outcome {
    const { outcome: state } = this.inFrame('loop', (frame) => {
      let before = run.state;
      for (let count = 0; count < MAX_ROUNDS; count++) {
        const after = joinStates(round(before), frame.left);
        const next = joinStates(before, after && count >= FIRST_ROUNDS ? forgetChanged(before, after) : after);
        if (!next || next === before) return before;
        before = next;
      }
      throw new RangeError('A loop without an end');
    });
    return { done: state, failed: state };
  }

  #followFor({ name, items, body }: Of<'for'>, run: Run): Outcome {
    const words = this.wordsOf(run);
    const lists = items ? joinLists(items.map((item) => words.readWords(item))) : run.state.args;
    const [values = []] = lists;
    const round = (state: ShellState, given: Values) =>
      stateAfter(this.follow(body, { ...run, state: setVariable(state, name, given) }));
    const isListed = lists.length === 1 && values.length <= MAX_ROUNDS && values.every(isOneName);
    if (!isListed)
      return this.#followLoop(run, (state) =>
        round(
          state,
          [...new Set(lists.flat())].map((value) => [value]),
        ),
      );
    const { outcome: state } = this.inFrame('loop', (frame) =>
      values.reduce<ShellState | undefined>(
        (before, value) => before && joinStates(round(before, [[value]]), frame.left),
        run.state,
      ),
    );
    return { done: state, failed: state };
  }

  #followTest({ words, isNumeric, source }: Of<'test'>, run: Run): Outcome {
    const inner = { ...run, source };
    const reader = this.wordsOf(inner);
    if (isNumeric) for (const word of words) this.readNumber(word, inner);
    else this.startProgram(['[[', ...words.map((word) => reader.readText(word)[0] ?? '')], inner);
    return unchanged(run);
  }
}

/** Whether an item of a loop is neither unknown nor a pattern, which can stand for many. */
const isOneName = (value: string) => isKnown(value) && !/[*?[]/.test(value);
