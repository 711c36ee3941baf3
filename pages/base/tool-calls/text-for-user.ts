import { ToolType } from '#contract/records/tool-type.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { getToolType } from './chat-message.ts';

/** Where the tools that speak to the user keep their text: in the arguments, or else in the result. */
const TEXT_FIELDS: ReadonlyMap<ToolType | undefined, readonly string[]> = new Map([
  [ToolType.MessageToUser, ['to_user_message', 'message']],
  [ToolType.AskHuman, ['question', 'message']],
]);

export const speaksToUser = (call: ToolCall | undefined): call is ToolCall => TEXT_FIELDS.has(getToolType(call));

export function textForUser(call: ToolCall): string {
  const fields = TEXT_FIELDS.get(getToolType(call)) ?? [];
  for (const source of [call.tool_call_args, call.tool_call_result_data]) {
    const { isObject, data } = parseJsonOrObject(source ?? {});
    const record = (isObject ? data : {}) as Readonly<Record<string, unknown>>;
    const text = fields.map((field) => record[field]).find((value) => typeof value === 'string' && value !== '');
    if (text) return text as string;
  }
  return '';
}
