import { ChatStatus } from '#contract/records/chat.ts';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { baseName } from '../files/file-path.ts';
import { type Fields, recordsOf, textOf } from '../read-fields.ts';
import { textOrKey, tIn } from '../translate.ts';
import type { ToolCallViewData } from './read-tool-call.ts';
import { findTool, toolTypeFromName } from './tool-types.ts';

/** What a kind of tool is called; nothing for the kinds that have no name of their own, and for newer ones. */
export function getToolTypeDisplayName(type?: number, language?: string): string {
  if (!type) return tIn(language, 'tool_default_name');
  const key = findTool(type)?.text;
  return key ? textOrKey(key, language) : '';
}

/** The name of the sub-agent or tool that is at work. */
export function resolveToolCallName(data: ToolCallViewData, language?: string): string {
  const { type, toolName, localTool, isSubAgent, subAgentName } = data;
  if (isSubAgent) return subAgentName || tIn(language, 'sub_agent_btn');
  // What the agent does in the browser it says in its arguments, which may still be on their way.
  const known = type ?? (localTool === 'browser' ? ToolType.BrowserUse : undefined);
  return (known && getToolTypeDisplayName(known, language)) || toolName;
}

/** How far a step is and what it does, in one line. */
export function getToolCallStepTitle(data: ToolCallViewData, language?: string): string {
  return `${progressOf(data, language)} ${subjectOf(data, language)}`;
}

function progressOf({ status }: ToolCallViewData, language?: string): string {
  if (status === ToolCallStatus.Start) return tIn(language, 'ongoing_agent');
  return tIn(language, status === ToolCallStatus.Failed ? 'failed_agent' : 'completed_agent');
}

function subjectOf(data: ToolCallViewData, language?: string): string {
  const { call, type, toolName, localTool } = data;
  if (typeof call.display_text === 'string' && call.display_text.trim()) return call.display_text;
  if (toolName.includes('__mcp__')) return tIn(language, 'mcp_tool_name');
  const task = localTool === 'browser' && textOf(data.args, 'task_description');
  if (task) return task;
  if (type === ToolType.MessageToAgent) {
    const target = toolTypeFromName(textOf(data.args, 'target_agent'));
    return (target && getToolTypeDisplayName(target, language)) || 'Agent';
  }
  return resolveToolCallName(data, language) || `${tIn(language, 'tool_default_name')}(${call.tool_type})`;
}

/** A step that nobody works on any more does not look as if it went on. */
export function statusOfCall(message: ChatMessage, chatStatus: ChatStatus | undefined): ToolCallStatus {
  const isGrowing = message.msg_type === MessageType.AgentMessageChunk;
  const status = message.tool_call?.tool_call_status || (isGrowing ? ToolCallStatus.Start : ToolCallStatus.Finished);
  if (status !== ToolCallStatus.Start) return status;
  if (chatStatus === ChatStatus.Finished) return ToolCallStatus.Finished;
  return chatStatus === ChatStatus.Error ? ToolCallStatus.Failed : status;
}

export function getToolCallStatusBadge({ status }: ToolCallViewData): 'success' | 'processing' | 'error' {
  if (status === ToolCallStatus.Finished) return 'success';
  return status === ToolCallStatus.Start ? 'processing' : 'error';
}

const FILE_FIELDS = ['path', 'file_path', 'filepath', 'filename', 'url'];
const PATH_FIELDS = ['path', 'file_path', 'filepath', 'filename', 'target_file', 'pdf_path'];
const LISTED_FILE_FIELDS = ['file_name', 'url', 'path', 'file_path', 'filepath', 'target_file', 'pdf_path'];

/** What a call works on: a file, an address, a command or search words. Empty when it names nothing. */
export function getToolCallTargetSummary({ args, result }: ToolCallViewData): string {
  const target = targetOfArguments(args);
  return target || textOf(result, ...FILE_FIELDS, 'stdout', 'stderr', 'target_file', 'pdf_path', 'website_url');
}

/** Whether that is the path of a file or folder, which ends in its name. */
export function isTargetPath({ args, result }: ToolCallViewData, target: string): boolean {
  return PATH_FIELDS.some((field) => args[field] === target || result[field] === target);
}

function targetOfArguments(args: Fields): string {
  const target = textOf(args, ...FILE_FIELDS, 'command', 'target_file', 'pdf_path');
  if (target) return target;
  const task = recordsOf(args.tasks).at(-1);
  if (task) return textOf(task, 'url');
  const queries = recordsOf(args.queries);
  const names =
    queries.length > 0
      ? queries.map((query) => textOf(query, 'query'))
      : recordsOf(args.files).map((file) => baseName(textOf(file, ...LISTED_FILE_FIELDS)));
  return names.filter(Boolean).join('; ');
}
