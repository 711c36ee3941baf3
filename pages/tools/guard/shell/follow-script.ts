import type { Command } from '../syntax/shell-syntax.ts';
import { followSimple, readNumber, redirect, wordsOf } from './follow-simple.ts';
import { Output } from './outputs.ts';
import { type Run, unchanged } from './run.ts';
import type { ShellProcess } from './shell-process.ts';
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
import { isKnown, joinLists } from './text-values.ts';

/** Rounds of a loop after which it is taken for endless. */
const MAX_ROUNDS = 30;
/** Rounds in which variables are followed. */
const FIRST_ROUNDS = 3;

type Of<Type extends Command['type']> = Extract<Command, { type: Type }>;

/** Follows a script in its order, with the folder and the variables that each command would find. Runs nothing. */
export function follow(shell: ShellProcess, command: Command, run: Run): Outcome {
  switch (command.type) {
    case 'simple':
      return followSimple(shell, command, run);
    case 'sequence':
      return followSequence(shell, command, run);
    case 'chain':
      return followChain(shell, command, run);
    case 'pipeline':
      return followPipeline(shell, command, run);
    case 'negation': {
      const { done, failed } = follow(shell, command.command, run);
      return { done: failed, failed: done };
    }
    case 'subshell':
      follow(shell, command.body, run);
      return unchanged(run);
    case 'redirected':
      return redirect(shell, command.redirects, run, (inner) => follow(shell, command.command, inner));
    case 'branch':
      return followBranch(shell, command, run);
    case 'loop':
      return followLoop(shell, run, (state) => {
        const after = stateAfter(follow(shell, command.condition, { ...run, state }));
        return after && stateAfter(follow(shell, command.body, { ...run, state: after }));
      });
    case 'for':
      return followFor(shell, command, run);
    case 'choice':
      for (const word of command.words) wordsOf(shell, run).readText(word);
      return command.bodies.map((body) => follow(shell, body, run)).reduce(joinOutcomes, unchanged(run));
    case 'function':
      return shell.define(command.name, command.body, run);
    case 'test':
      return followTest(shell, command, run);
  }
}

function followSequence(shell: ShellProcess, { steps }: Of<'sequence'>, run: Run): Outcome {
  let outcome: Outcome = { done: run.state };
  for (const { command, isInBackground } of steps) {
    const state = stateAfter(outcome);
    if (!state) break;
    outcome = follow(shell, command, { ...run, state });
    // What runs in the background changes its own shell only.
    if (isInBackground) outcome = { done: state };
  }
  return outcome;
}

function followChain(shell: ShellProcess, { left, operator, right }: Of<'chain'>, run: Run): Outcome {
  const { done, failed } = follow(shell, left, run);
  const next = operator === '&&' ? done : failed;
  const after = next ? follow(shell, right, { ...run, state: next }) : {};
  return operator === '&&'
    ? { done: after.done, failed: joinStates(after.failed, failed) }
    : { done: joinStates(done, after.done), failed: after.failed };
}

function followPipeline(shell: ShellProcess, { commands, source }: Of<'pipeline'>, run: Run): Outcome {
  let { input } = run;
  let outcome = unchanged(run);
  for (const [index, command] of commands.entries()) {
    const output = index === commands.length - 1 ? run.output : new Output();
    outcome = follow(shell, command, { ...run, input, output, inputSource: index > 0 ? source : run.inputSource });
    input = output.texts;
  }
  // Some shells run the last command themselves.
  return joinOutcomes(unchanged(run), outcome);
}

function followBranch(shell: ShellProcess, { condition, body, otherwise }: Of<'branch'>, run: Run): Outcome {
  const { done, failed } = follow(shell, condition, run);
  return joinOutcomes(
    done ? follow(shell, body, { ...run, state: done }) : {},
    failed && otherwise ? follow(shell, otherwise, { ...run, state: failed }) : { done: failed },
  );
}

/** Goes round until nothing new comes of it. */
function followLoop(shell: ShellProcess, run: Run, round: (state: ShellState) => ShellState | undefined): Outcome {
  const { outcome: state } = shell.inFrame('loop', (frame) => {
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

function followFor(shell: ShellProcess, { name, items, body }: Of<'for'>, run: Run): Outcome {
  const words = wordsOf(shell, run);
  const lists = items ? joinLists(items.map((item) => words.readWords(item))) : run.state.args;
  const [values = []] = lists;
  const round = (state: ShellState, given: Values) =>
    stateAfter(follow(shell, body, { ...run, state: setVariable(state, name, given) }));
  const isListed = lists.length === 1 && values.length <= MAX_ROUNDS && values.every(isOneName);
  if (!isListed)
    return followLoop(shell, run, (state) =>
      round(
        state,
        [...new Set(lists.flat())].map((value) => [value]),
      ),
    );
  const { outcome: state } = shell.inFrame('loop', (frame) =>
    values.reduce<ShellState | undefined>(
      (before, value) => before && joinStates(round(before, [[value]]), frame.left),
      run.state,
    ),
  );
  return { done: state, failed: state };
}

function followTest(shell: ShellProcess, { words, isNumeric, source }: Of<'test'>, run: Run): Outcome {
  const inner = { ...run, source };
  const reader = wordsOf(shell, inner);
  if (isNumeric) for (const word of words) readNumber(shell, word, inner);
  else shell.startProgram(['[[', ...words.map((word) => reader.readText(word)[0] ?? '')], inner);
  return unchanged(run);
}

/** Whether an item of a loop is neither unknown nor a pattern, which can stand for many. */
const isOneName = (value: string) => isKnown(value) && !/[*?[]/.test(value);
