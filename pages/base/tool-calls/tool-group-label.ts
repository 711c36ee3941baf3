import { ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import type { TextKey } from '../translate.ts';

const GROUP_LABELS: Readonly<Record<ToolGroupType, TextKey>> = {
  [ToolGroupType.File]: 'tool_group_file',
  [ToolGroupType.Bash]: 'tool_group_bash',
  [ToolGroupType.WebFetch]: 'tool_group_web_fetch',
  [ToolGroupType.ImageGen]: 'tool_group_image_gen',
  [ToolGroupType.CloudDeploy]: 'tool_group_cloud_deploy',
  [ToolGroupType.BrowserTool]: 'tool_group_browser_tool',
  [ToolGroupType.VideoTool]: 'tool_group_video_tool',
  [ToolGroupType.AudioTool]: 'tool_group_audio_tool',
};

/** No label for a group that this build does not know. */
export function toolGroupLabelKey(group: number): TextKey | undefined {
  return Object.hasOwn(GROUP_LABELS, group) ? GROUP_LABELS[group as ToolGroupType] : undefined;
}
