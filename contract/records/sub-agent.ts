import type { ModelOption } from './chat.ts';
import type { SubAgentType, ToolGroupType } from './sub-agent-codes.ts';

export interface SubAgent {
  id: number;
  name: string;
  description?: string;
  system_prompt?: string;
  /** Names of connectors. */
  selected_mcps?: string[];
  tool_groups?: ToolGroupType[];
  type?: SubAgentType;
  model_option?: ModelOption;
  /** Always selected: the user cannot switch it off. */
  force_turn_on?: boolean;
}

export interface BuiltInToolGroup {
  type: ToolGroupType;
  name?: string;
  description?: string;
  only_for_desktop?: boolean;
}
