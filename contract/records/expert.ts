import type { ModelOption } from './chat.ts';
import type { McpServerSource } from './connector.ts';
import type { ExpertVisibility } from './expert-codes.ts';
import type { SubAgentType, ToolGroupType } from './sub-agent-codes.ts';

export interface ExpertMcpConfig {
  name: string;
  url?: string;
  type?: McpServerSource;
  /** Sent as text. */
  server_id?: number | string;
}

/** One sub-agent kept inside an expert. */
export interface ExpertSubAgentConfig {
  type?: SubAgentType;
  name: string;
  description?: string;
  system_prompt?: string;
  expert_mcp_custom_configs?: ExpertMcpConfig[];
  tool_groups?: ToolGroupType[];
  model_option?: ModelOption;
}

/** An agent that a user built, published or started chats with. */
export interface Expert {
  id: number;
  name?: string;
  description?: string;
  icon_url?: string;
  creator_name?: string;
  instructions_text?: string;
  view_count?: number;
  publish_status?: ExpertVisibility;
  is_pinned?: boolean;
  /** The chat in which the draft is built. */
  chat_id?: number;
  featured_tags?: string[];
  sub_agents?: ExpertSubAgentConfig[];
  mcp_custom_configs?: ExpertMcpConfig[];
  /** Used instead of `mcp_custom_configs` where it is present. */
  mcp_custom_configs_complete_set?: ExpertMcpConfig[];
  need_supabase?: boolean;
  /** Names of environment variables. */
  envs?: string[];
  model_option?: ModelOption;
}

/** What the user has filled in for an expert. */
export interface ExpertInstanceData {
  environments?: Record<string, string>;
}

/** Whether what an expert needs is set up; `status_code` is "success" where it is. */
export interface ExpertElementStatus {
  mcp_config_statuses?: { name: string; status_code: string; status_message?: string; prefill_info?: string }[];
  supabase_statuses?: { status_code: string };
  env_statuses?: { name: string; status_code: string; prefill_info?: string }[];
}
