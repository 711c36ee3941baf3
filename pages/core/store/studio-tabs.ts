import { ChatType } from '#contract/records/chat.ts';

/** Tabs of the panel beside the chat. */
export const StudioTab = {
  default: 'default',
  selected: 'selected',
  file: 'file',
  files: 'files',
  workspace: 'workspace',
  htmlViewer: 'htmlViewer',
  searcSourceList: 'searcSourceList',
  browserView: 'browserView',
  previewFile: 'previewFile',
} as const;
export type StudioTab = (typeof StudioTab)[keyof typeof StudioTab];

/** The panel tabs that a chat of each type starts with. */
export const DEFAULT_STUDIO_TABS = {
  [ChatType.Chat]: [StudioTab.default],
  [ChatType.Agent]: [StudioTab.default, StudioTab.workspace],
} as const;
