export const SubAgentType = {
  BuildIn: 1,
  Custom: 2,
} as const;
export type SubAgentType = (typeof SubAgentType)[keyof typeof SubAgentType];

export const ToolGroupType = {
  File: 1,
  Bash: 2,
  WebFetch: 3,
  ImageGen: 4,
  CloudDeploy: 5,
  BrowserTool: 6,
  VideoTool: 7,
  AudioTool: 8,
} as const;
export type ToolGroupType = (typeof ToolGroupType)[keyof typeof ToolGroupType];
