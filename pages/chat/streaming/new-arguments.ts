import { useEffect, useEffectEvent, useRef } from 'react';
import type { ToolCall } from '#contract/records/tool-call.ts';

// While the agent writes a file, the arguments of its tool call grow to a megabyte and more, fifty times a second. The
// store has them as one string, which is put together from what has come: appending to it costs nothing, but the first
// to look into it copies all of it. So `args_growth` stands beside them with the last few thousand characters. Who reads
// along takes what is new from there, and a chunk costs the same however long the file has become.

const argumentsOf = ({ tool_call_args: args = '' }: ToolCall): string =>
  typeof args === 'string' ? args : JSON.stringify(args);

export interface NewArguments {
  readonly text: string;
  /** The text doesn't go on where the one before ended: it takes its place. */
  readonly isAnew: boolean;
}

/** What a tool call says in its arguments beyond what the same call said before. */
export function newArguments(call: ToolCall, before?: ToolCall): NewArguments {
  const args = argumentsOf(call);
  if (!before) return { text: args, isAnew: true };
  const known = argumentsOf(before);
  const { args_growth: growth } = call;
  const added = args.length - known.length;
  // Short arguments have no growth yet, and after a lost connection the whole text comes once more.
  const hasGrown = growth ? growth.id === before.args_growth?.id : false;
  if (growth && hasGrown && added <= growth.end.length)
    return { text: growth.end.slice(growth.end.length - added), isAnew: false };
  const isAnew = !hasGrown && args.slice(0, known.length) !== known;
  return { text: isAnew ? args : args.slice(known.length), isAnew };
}

/** Hands a view the arguments of its tool call as they are written: first all that is there, then what is new. */
export function useNewArguments(call: ToolCall, take: (added: NewArguments) => void): void {
  const read = useRef<ToolCall>(undefined);
  const takeNew = useEffectEvent(take);
  useEffect(() => {
    const added = newArguments(call, read.current);
    read.current = call;
    if (added.text || added.isAnew) takeNew(added);
  }, [call]);
}
