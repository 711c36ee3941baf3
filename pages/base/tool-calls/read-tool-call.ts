import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import type { ToolType } from '#contract/records/tool-type.ts';
import { type ToolFamily, toolFamily } from '#contract/tools.ts';
import { lastAdded } from '../growing-text.ts';
import { parseJsonOrObject } from '../parse-json-or-object.ts';
import { type Fields, textOf } from '../read-fields.ts';
import { isRefusal } from './refusals.ts';
import { findTool, type Tool, type ToolKind, toolTypeFromName } from './tool-types.ts';

/** A tool call of the agent, as everybody reads it who shows or runs one. */
export class ToolCallViewData {
  readonly call: ToolCall;
  readonly status: ToolCall['tool_call_status'];
  /** Which tool it is. Nothing for a sub-agent, a tool of the user's own, and what this build does not know. */
  readonly type: ToolType | undefined;
  /** "bash", also of "mcp_inner.trelvo.bash.v1". */
  readonly toolName: string;
  /** The service gave a name in place of a type. */
  readonly isNameBased: boolean;
  /** A tool of a connector that the user added. */
  readonly isCustom: boolean;
  readonly isSubAgent: boolean;
  /** Whose work it is, if it runs on the user's machine. */
  readonly localTool: ToolFamily | undefined;

  readonly kind: ToolKind;
  readonly group: Tool['group'];
  readonly isAgent: boolean;
  /** Not to be seen in the chat, like the agent's note that it tries something again. */
  readonly isHidden: boolean;
  /** Whether its step opens a view of its own. */
  readonly hasDetails: boolean;

  #args?: Field;
  #result?: Field;

  constructor(call: ToolCall) {
    const name = call.tool_call_name || '';
    const told = findTool(call.tool_type);
    const [family = '', , nameInFamily] = name.split('.');
    this.call = call;
    this.status = call.tool_call_status;
    this.isNameBased = told?.group === 'nameBased';
    this.toolName = nameInFamily || name;
    this.isCustom = Boolean(nameInFamily) && family.toLowerCase() === 'mcp_custom';
    const typeByName = this.isCustom ? undefined : toolTypeFromName(this.toolName);
    this.type = this.isNameBased ? typeByName : (told?.type ?? typeByName);
    this.isSubAgent = this.toolName === 'Task' && this.type === undefined;
    this.localTool = toolFamily(name);

    const tool = findTool(this.type);
    this.kind = tool?.kind ?? 'terminal';
    this.group = tool?.group;
    this.isAgent = Boolean(tool?.isAgent);
    this.isHidden = Boolean(told?.isHidden || tool?.isHidden) || this.toolName === 'RetryUponError';
    this.hasDetails = tool?.hasDetails ?? told?.hasDetails ?? Boolean(call.tool_type || this.type);
  }

  /** Empty if the agent gave it no name. */
  get subAgentName(): string {
    return this.isSubAgent ? textOf(this.args, 'subagent_type') : '';
  }
  /** Whether the agent has made the call: until then its arguments are no whole record, and mean something else. */
  get isMade(): boolean {
    return parseJsonOrObject(this.call.tool_call_args).isObject;
  }
  /** Without fields as long as there is no whole record; `argsText` is then what there is. */
  get args(): Fields {
    return this.#readArgs().fields;
  }
  get argsText(): string | undefined {
    return this.#readArgs().text;
  }
  /** Likewise: many tools answer with plain text. */
  get result(): Fields {
    return this.#readResult().fields;
  }
  get resultText(): string | undefined {
    return this.#readResult().text;
  }

  #readArgs(): Field {
    const { tool_call_args: args } = this.call;
    return (this.#args ??= isUnfinished(args) ? { fields: {} } : readField(args));
  }
  #readResult(): Field {
    if (!this.#result) {
      const found = readField(this.call.tool_call_result_data);
      this.#result = isRefusal(found.text) ? { fields: { success: false, error: found.text } } : found;
    }
    return this.#result;
  }
}

interface Field {
  readonly fields: Fields;
  readonly text?: string;
}

/** Arguments that are still being written hold no record yet, and to look for one in a long text takes milliseconds. */
function isUnfinished(args: ToolCall['tool_call_args']): boolean {
  const end = typeof args === 'string' ? lastAdded(args) : undefined;
  return end !== undefined && !/(?:^|["\]}\d]|true|false|null)\s*\}\s*$/.test(end);
}

function readField(value: unknown): Field {
  const { isObject, data } = parseJsonOrObject(value || {});
  return isObject ? { fields: data as Fields } : { fields: {}, text: data as string };
}

const known = new WeakMap<ToolCall, ToolCallViewData>();

/** Reads a call once, however many ask. Nothing for a record that names no tool. */
export function readToolCall(call: ToolCall | undefined): ToolCallViewData | undefined {
  if (!call?.tool_type && !call?.tool_call_name) return undefined;
  const data = known.get(call) ?? new ToolCallViewData(call);
  known.set(call, data);
  return data;
}

/** The call of a message; that of a chunk only when the chunk is the last one, for until then its arguments grow. */
export function readCallOf(message: ChatMessage | ChatMessageChunk): ToolCallViewData | undefined {
  if ('msg_type' in message) return readToolCall(message.tool_call);
  return readToolCall(message.finish ? message.tool_calls?.[0] : undefined);
}
