import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { isBashTool, isBrowserTool, isFileTool } from '#contract/tools.ts';
import { lastAdded } from '../growing-text.ts';
import { parseJsonOrObject } from '../parse-json-or-object.ts';
import { type Fields, textOf } from '../read-fields.ts';
import { isRefusal } from './refusals.ts';
import { findTool, toolTypeFromName } from './tool-types.ts';

/** A tool call of the agent, as everybody reads it who shows or runs one. */
export type ToolCallViewData = ReturnType<typeof read>;

function read(call: ToolCall) {
  const name = call.tool_call_name || '';
  const told = findTool(call.tool_type);
  const isNameBased = told?.group === 'nameBased';
  const [family = '', , nameInFamily] = name.split('.');
  const toolName = nameInFamily || name;
  const isCustom = Boolean(nameInFamily) && family.toLowerCase() === 'mcp_custom';
  const typeByName = isCustom ? undefined : toolTypeFromName(toolName);
  const type = isNameBased ? typeByName : (told?.type ?? typeByName);
  const tool = findTool(type);
  const isSubAgent = toolName === 'Task' && type === undefined;
  const args = lazily(() => (isUnfinished(call.tool_call_args) ? { fields: {} } : readField(call.tool_call_args)));
  const result = lazily(() => {
    const found = readField(call.tool_call_result_data);
    return isRefusal(found.text) ? { fields: { success: false, error: found.text } } : found;
  });

  return {
    call,
    status: call.tool_call_status,
    /** Which tool it is. Nothing for a sub-agent, a tool of the user's own, and what this build does not know. */
    type,
    /** "bash", also of "mcp_inner.trelvo.bash.v1". */
    toolName,
    /** The service gave a name in place of a type. */
    isNameBased,
    /** A tool of a connector that the user added. */
    isCustom,
    isSubAgent,
    /** Empty if the agent gave it no name. */
    get subAgentName() {
      return isSubAgent ? textOf(args().fields, 'subagent_type') : '';
    },
    /** Whose work it is, if it runs on the user's machine. */
    localTool: localToolOf(name),

    kind: tool?.kind ?? 'terminal',
    group: tool?.group,
    isAgent: Boolean(tool?.isAgent),
    /** Not to be seen in the chat, like the agent's note that it tries something again. */
    isHidden: Boolean(told?.isHidden || tool?.isHidden) || toolName === 'RetryUponError',
    /** Whether its step opens a view of its own. */
    hasDetails: tool?.hasDetails ?? told?.hasDetails ?? Boolean(call.tool_type || type),

    /** Whether the agent has made the call: until then its arguments are no whole record, and mean something else. */
    get isMade() {
      return parseJsonOrObject(call.tool_call_args).isObject;
    },
    /** Without fields as long as there is no whole record; `argsText` is then what there is. */
    get args() {
      return args().fields;
    },
    get argsText() {
      return args().text;
    },
    /** Likewise: many tools answer with plain text. */
    get result() {
      return result().fields;
    },
    get resultText() {
      return result().text;
    },
  };
}

/** Arguments that are still being written hold no record yet, and to look for one in a long text takes milliseconds. */
function isUnfinished(args: ToolCall['tool_call_args']): boolean {
  const end = typeof args === 'string' ? lastAdded(args) : undefined;
  return end !== undefined && !/(?:^|["\]}\d]|true|false|null)\s*\}\s*$/.test(end);
}

function localToolOf(name: string): 'browser' | 'bash' | 'file' | undefined {
  if (isBrowserTool(name)) return 'browser';
  if (isBashTool(name)) return 'bash';
  return isFileTool(name) ? 'file' : undefined;
}

function readField(value: unknown): { readonly fields: Fields; readonly text?: string } {
  const { isObject, data } = parseJsonOrObject(value || {});
  return isObject ? { fields: data as Fields } : { fields: {}, text: data as string };
}

function lazily<Value extends object>(make: () => Value): () => Value {
  let value: Value | undefined;
  return () => (value ??= make());
}

const known = new WeakMap<ToolCall, ToolCallViewData>();

/** Reads a call once, however many ask. Nothing for a record that names no tool. */
export function readToolCall(call: ToolCall | undefined): ToolCallViewData | undefined {
  if (!call?.tool_type && !call?.tool_call_name) return undefined;
  const data = known.get(call) ?? read(call);
  known.set(call, data);
  return data;
}

/** The call of a message; that of a chunk only when the chunk is the last one, for until then its arguments grow. */
export function readCallOf(message: ChatMessage | ChatMessageChunk): ToolCallViewData | undefined {
  if ('msg_type' in message) return readToolCall(message.tool_call);
  return readToolCall(message.finish ? message.tool_calls?.[0] : undefined);
}
