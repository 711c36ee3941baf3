import type { ToolCall } from '#contract/records/tool-call.ts';
import { FILE_TOOL_NAMES, toolKey } from '#contract/tools.ts';
import { PATH_REFUSED } from '#pages/base/tool-calls/refusals.ts';
import { folderOfCall, inFolder } from '../folder-of-call.ts';
import type { PathToCheck } from '../guard/allowed-folders.ts';
import { expandBraces } from '../guard/expand-braces.ts';
import { makeFolderCheck } from '../guard/folder-question.ts';
import { failedWith, handleToolCall, argumentsOf, toToolResult, type Work } from '../handle-tool-call.ts';
import { onceOnly } from '../once-only.ts';
import { callFileTool, FILE_TOOLS, type FileTool } from './file-tools.ts';

const TAG = '[FileToolExecutor]';

type Arguments = Readonly<Record<string, unknown>>;

function readText(args: Arguments, name: string): string {
  const value = args[name] ?? '';
  if (typeof value !== 'string') throw new TypeError(`${name} is not a text`);
  return value;
}

/** The arguments with whole paths: what is checked is what the shell will open. */
function settlePaths({ paths, searches }: FileTool, args: Arguments, folder: string): Arguments {
  const settled = paths.map((name) => {
    const path = readText(args, name).trim() || (searches ? folder : '');
    return [name, path && inFolder(folder, path)];
  });
  return { ...args, ...Object.fromEntries(settled) };
}

function pathsToCheck({ paths, linksThemselves, pattern: patternName }: FileTool, args: Arguments): PathToCheck[] {
  const named = paths.map((name) => ({ path: readText(args, name), keepsLink: linksThemselves?.includes(name) }));
  const pattern = patternName ? readText(args, patternName) : '';
  const [folder] = named;
  if (!pattern || !folder) return named.filter(({ path }) => path);
  // A backslash keeps a sign from being one of the pattern, which changes nothing about where it leads.
  const patterns = expandBraces(pattern.replace(/\\(?=[^\w\\])/g, ''));
  return [folder, ...patterns.map((text) => ({ path: inFolder(folder.path, text) }))];
}

/** Runs one of the agent's file tools and reports what came of it. */
export async function executeFileTool(chatId: number, call: ToolCall): Promise<void> {
  if (!call.tool_call_name || !call.tool_call_id) return;
  if (typeof fileToolAPI === 'undefined') {
    console.error(`${TAG} fileToolAPI not available`);
    return;
  }
  const prepare = async (): Promise<Work> => {
    const key = toolKey(FILE_TOOL_NAMES, call.tool_call_name);
    if (!key) throw new Error(`Unknown tool: ${call.tool_call_name}`);
    const tool = FILE_TOOLS[key];
    const args = settlePaths(tool, argumentsOf(call), await folderOfCall(chatId));
    const isRisky = ['blocked', 'high'].includes(String(args.risk_level));
    const mayTouch = makeFolderCheck({ chatId, toolCallId: call.tool_call_id }, pathsToCheck(tool, args), { isRisky });
    if (!(await mayTouch())) return async () => failedWith(PATH_REFUSED);
    return async () => toToolResult(await callFileTool(tool, args));
  };
  await handleToolCall(TAG, chatId, call, () => onceOnly(chatId, call.tool_call_id, prepare));
}
