import type { ToolCall } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { textOf } from '../read-fields.ts';
import { readToolCall } from './read-tool-call.ts';

/** Where the tools that speak to the user keep their text: in the arguments, or else in the result. */
const TEXT_FIELDS: ReadonlyMap<ToolType | undefined, readonly string[]> = new Map([
  [ToolType.MessageToUser, ['to_user_message', 'message']],
  [ToolType.AskHuman, ['question', 'message']],
]);

export function speaksToUser(call: ToolCall | undefined): call is ToolCall {
  const data = readToolCall(call);
  return Boolean(data && !data.isHidden && TEXT_FIELDS.has(data.type));
}

export function textForUser(call: ToolCall): string {
  const data = readToolCall(call);
  const fields = TEXT_FIELDS.get(data?.type) ?? [];
  return data ? textOf(data.args, ...fields) || textOf(data.result, ...fields) : '';
}
