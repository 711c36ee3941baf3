import type { ToolCall } from '#contract/records/tool-call.ts';
import { addedTo } from '#pages/base/growing-text.ts';

export interface NewArguments {
  readonly text: string;
  /** The text takes the place of the one before: it doesn't go on where that ended. */
  readonly isAnew: boolean;
}

const argumentsOf = ({ tool_call_args: args = '' }: ToolCall): string =>
  typeof args === 'string' ? args : JSON.stringify(args);

/**
 * What a tool call says in its arguments beyond what the same call said before. The store keeps them as one string, which
 * nobody should look into while the agent writes a file: for each chunk all of it would be copied.
 */
export function newArguments(call: ToolCall, before?: ToolCall): NewArguments {
  const args = argumentsOf(call);
  const added = before && addedTo(argumentsOf(before), args);
  return { text: added ?? args, isAnew: added === undefined };
}
