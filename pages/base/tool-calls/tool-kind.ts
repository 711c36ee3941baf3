import { ToolType } from '#contract/records/tool-type.ts';

/** What kind of work a tool call does, as its picture shows it. */
export const ToolKind = { File: 'file', Terminal: 'terminal', Browser: 'browser', Search: 'search' } as const;
export type ToolKind = (typeof ToolKind)[keyof typeof ToolKind];

const TOOL_KINDS: ReadonlyMap<unknown, ToolKind> = new Map([
  [ToolType.FileGrepSearch, ToolKind.File],
  [ToolType.FileFindByName, ToolKind.File],
  [ToolType.ReadFile, ToolKind.File],
  [ToolType.ReadMultipleFiles, ToolKind.File],
  [ToolType.WriteFile, ToolKind.File],
  [ToolType.WriteMultipleFiles, ToolKind.File],
  [ToolType.AppendFile, ToolKind.File],
  [ToolType.FileStrReplace, ToolKind.File],
  [ToolType.Create, ToolKind.File],
  [ToolType.Append, ToolKind.File],
  [ToolType.Insert, ToolKind.File],
  [ToolType.UndoEdit, ToolKind.File],
  [ToolType.ListWorkspace, ToolKind.File],
  [ToolType.View, ToolKind.File],
  [ToolType.BrowserUse, ToolKind.Browser],
  [ToolType.ExtractContentFromWebsites, ToolKind.Browser],
  [ToolType.BrowserAgent, ToolKind.Browser],
  [ToolType.BatchSearchGoogle, ToolKind.Search],
  [ToolType.DeepResearch, ToolKind.Search],
  [ToolType.GetDataSourceDesc, ToolKind.Search],
]);

/** Everything that is not listed counts as work in a terminal, newer tools of the service included. */
export function getToolKind(toolType?: ToolType | null): ToolKind {
  return TOOL_KINDS.get(toolType) ?? ToolKind.Terminal;
}
