import type { BashExecuteParams, BashOutputParams, KillShellParams } from '#contract/bridge/bash.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { BASH_TOOL_NAMES, toolKey } from '#contract/tools.ts';
import { COMMAND_REFUSED } from '#pages/base/tool-calls/refusals.ts';
import { folderOfCall, inFolder } from '../folder-of-call.ts';
import { checkCommandSafety } from '../guard/check-command-safety.ts';
import { failureRecord, handleToolCall, argumentsOf, toToolResult, type Work } from '../handle-tool-call.ts';
import { onceOnly } from '../once-only.ts';

const TAG = '[BashToolExecutor]';

interface ExecuteArguments extends BashExecuteParams {
  readonly risk_level?: string;
  readonly destructive?: boolean;
}

/**
 * The command with the variables that the call brings, as a text would set them: they can name paths and programs, and
 * the user has to see them.
 */
function withVariables(command: string, variables: object): string {
  const wrongName = Object.keys(variables).find((name) => !/^\w+$/.test(name));
  // Under such names a shell looks for functions, which take the place of programs.
  if (wrongName) throw new Error(`Not the name of a variable: ${wrongName}`);
  const quote = (value: unknown) => `'${String(value).replaceAll("'", String.raw`'\''`)}'`;
  const lines = Object.entries(variables).map(([name, value]) => `export ${name}=${quote(value)}\n`);
  return lines.join('') + command;
}

async function prepareCommand(chatId: number, toolCallId: string, args: ExecuteArguments): Promise<Work> {
  const { command: text, cwd: ownFolder, env, risk_level: risk = '', destructive } = args;
  if (typeof text !== 'string') throw new Error('command is missing');
  const command = withVariables(text, env ?? {});
  const chatFolder = await folderOfCall(chatId);
  const cwd = ownFolder ? inFolder(chatFolder, ownFolder) : chatFolder;
  const needsApproval = ['blocked', 'high'].includes(risk) || destructive === true;
  const isAllowed = await checkCommandSafety({ chatId, toolCallId, command, folder: cwd, needsApproval });
  if (!isAllowed) return async () => failureRecord(COMMAND_REFUSED);
  return async () =>
    toToolResult(await bashToolAPI.execute({ ...args, cwd, chat_id: chatId, tool_call_id: toolCallId }));
}

/** Runs one of the agent's shell tools and reports what came of it. */
export async function executeBashTool(chatId: number, call: ToolCall): Promise<void> {
  if (!call.tool_call_name || !call.tool_call_id) return;
  if (typeof bashToolAPI === 'undefined') {
    console.error(`${TAG} bashToolAPI not available`);
    return;
  }
  const prepare = async (): Promise<Work> => {
    const args: unknown = argumentsOf(call);
    const key = toolKey(BASH_TOOL_NAMES, call.tool_call_name);
    if (key === 'GET_OUTPUT') return async () => toToolResult(await bashToolAPI.getOutput(args as BashOutputParams));
    if (key === 'KILL_SHELL') return async () => toToolResult(await bashToolAPI.killShell(args as KillShellParams));
    return prepareCommand(chatId, call.tool_call_id, args as ExecuteArguments);
  };
  await handleToolCall(TAG, chatId, call, () => onceOnly(chatId, call.tool_call_id, prepare));
}
