import { readArguments, readOptions } from '../programs/arguments.ts';
import { findOutput } from './outputs.ts';
import { type Builtin, type Run, unchanged } from './run.ts';
import { type Outcome, separatorOf, setVariable, type ShellState, type Values } from './shell-state.ts';
import { isKnown, UNKNOWN } from './text-values.ts';

/** Changes made by the shell itself, which do not fail. */
const change = ({ state }: Run, next: (state: ShellState) => ShellState): Outcome => ({ done: next(state) });

const setAll = (names: readonly string[], valuesOf: (index: number) => Values) => (state: ShellState) =>
  names.reduce((next, name, index) => setVariable(next, name.replace(/\[.*/, ''), valuesOf(index)), state);

/** More lines than need to be told from each other. */
const MAX_LINES = 20;

const linesOf = (text: string) => text.split('\n').filter(Boolean);

/** `read a b`: the first word for the first name, and what is left for the last. */
export const readLine: Builtin = (args, run) => {
  const taking = readOptions('-p -d -n -N -t -u -i -a -k');
  const words = readArguments(args, taking);
  const list = words.find(({ option }) => option === '-a')?.value;
  const names = words.flatMap(({ option, value }) => (option || !value ? [] : [value]));
  if (names.length === 0) names.push(list ?? 'REPLY');
  const lines = run.input.flatMap(linesOf);
  const isClear = lines.length > 0 && lines.length <= MAX_LINES && lines.every(isKnown);
  const valueOf = (line: string, index: number): readonly string[] => {
    const pieces = line.split(separatorOf(run.state)).filter(Boolean);
    if (list) return pieces;
    return [index === names.length - 1 ? pieces.slice(index).join(' ') : (pieces[index] ?? '')];
  };
  const next = setAll(names, (index) => (isClear ? lines.map((line) => valueOf(line, index)) : [[UNKNOWN]]));
  return { done: next(run.state), failed: next(run.state) };
};

export const readLines: Builtin = (args, run) => {
  const name = args.findLast((word) => /^\w+$/.test(word)) ?? 'MAPFILE';
  return change(
    run,
    setAll([name], () => (run.input.length > 0 ? run.input.map(linesOf) : [[UNKNOWN]])),
  );
};

/** A name that nobody can follow from here on. */
export const forget: Builtin = (args, run) =>
  change(
    run,
    setAll(
      args.filter((word) => /^\w+$/.test(word)),
      () => [[UNKNOWN]],
    ),
  );

export const unset: Builtin = (args, run) => {
  const names = args.filter((word) => !word.startsWith('-'));
  return change(run, (state) => {
    const functions = new Map([...state.functions, ...names.map((name) => [name, [undefined]] as const)]);
    return { ...setAll(names, () => [['']])(state), functions };
  });
};

/** `export "name=value"`, where quotes hide that it sets something. */
export const declare: Builtin = (args, run) => {
  const isReference = args.some((word) => /^-\w*n/.test(word));
  const given = args.flatMap((word) => {
    const [, name, value = ''] = /^(\w+)\+?=(.*)/s.exec(word) ?? [];
    return name ? [{ name, value }] : [];
  });
  return change(run, (state) =>
    given.reduce((next, { name, value }) => setVariable(next, name, [[isReference ? UNKNOWN : value]]), state),
  );
};

export const print: Builtin = (args, run) => {
  const output = findOutput('printf', args[0] === '-v' ? args.slice(2) : args, run);
  if (args[0] === '-v' && args[1])
    return change(
      run,
      setAll([args[1]], () => output.map((text) => [text])),
    );
  run.output.add(output);
  return change(run, (state) => state);
};

/** `set -- a b` */
export const setArguments: Builtin = (args, run) => {
  const start = args.findIndex((word) => !/^[-+]./.test(word) || word === '--');
  if (start < 0) return unchanged(run);
  const given = args.slice(args[start] === '--' ? start + 1 : start);
  return change(run, (state) => ({ ...state, args: [given] }));
};

export const shift: Builtin = ([count = '1'], run) =>
  change(run, (state) => ({ ...state, args: state.args.map((args) => args.slice(Number(count) || 1)) }));
