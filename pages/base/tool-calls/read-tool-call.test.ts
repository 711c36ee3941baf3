import { expect, test } from 'vitest';
import { ToolType } from '#contract/records/tool-type.ts';
import { readToolCall, type ToolCallViewData } from './read-tool-call.ts';

const { NameBasedToolType, DisplayOnlyToolCall, DontDisplayToolCall } = ToolType;

test.each<[name: string, code: number | undefined, expected: Partial<ToolCallViewData>]>([
  ['', ToolType.ReadFile, { type: ToolType.ReadFile, kind: 'file', hasDetails: true }],
  ['file_read', undefined, { type: ToolType.ReadFile, kind: 'file' }],
  ['Edit', NameBasedToolType, { type: ToolType.CCEdit, localTool: 'file', hasDetails: true }],
  ['mcp_inner.trelvo.bash.v1', NameBasedToolType, { type: ToolType.Bash, toolName: 'bash', localTool: 'bash' }],
  // A tool of somebody else's server is none of ours, whatever it is called.
  ['mcp_custom.x.bash.v1', NameBasedToolType, { type: undefined, toolName: 'bash', localTool: undefined }],
  ['mcp_custom.x.ask_human.v1', NameBasedToolType, { type: undefined, isCustom: true, hasDetails: true }],
  ['inner.basic.Task.v1', NameBasedToolType, { type: undefined, isSubAgent: true, hasDetails: true }],
  ['convert', DisplayOnlyToolCall, { type: ToolType.FileConvert, hasDetails: false }],
  ['todo_write', DisplayOnlyToolCall, { hasDetails: true }],
  ['convert', DontDisplayToolCall, { isHidden: true }],
  ['RetryUponError', undefined, { isHidden: true, hasDetails: false }],
  // The service is newer than this build.
  ['fly', 123_456, { type: undefined, toolName: 'fly', kind: 'terminal', hasDetails: true, isHidden: false }],
])('%s of type %s', (tool_call_name, tool_type, expected) => {
  expect(readToolCall({ tool_call_id: '1', tool_call_name, tool_type })).toMatchObject(expected);
});

test('arguments and result are records or texts, and are read once', () => {
  const call = { tool_call_id: '1', tool_call_name: 'bash', tool_call_args: '{"command":"ls"}' };
  const growing = readToolCall({ ...call, tool_call_args: '{"comm', tool_call_result_data: 'null' });
  expect(growing).toMatchObject({ args: {}, argsText: '{"comm', result: {}, resultText: 'null' });
  expect(readToolCall(call)).toMatchObject({ args: { command: 'ls' }, argsText: undefined, result: {} });
  expect(readToolCall(call)?.args).toBe(readToolCall(call)?.args);
});
