/** Where a connector (an MCP server) comes from. */
export const McpServerSource = {
  BUILD_IN: 1,
  EXTENSION: 2,
  /** Made by the agent in a chat. */
  AgentArtifact: 3,
  UserCustomized: 4,
} as const;
export type McpServerSource = (typeof McpServerSource)[keyof typeof McpServerSource];

export const McpConnectionStatus = {
  ADDED: 1,
  Verifying: 2,
  CONNECTED: 3,
  DISCONNECTED: 4,
  VALIDATION_FAILED: 5,
} as const;
export type McpConnectionStatus = (typeof McpConnectionStatus)[keyof typeof McpConnectionStatus];

/** What every record of a connector says about it. */
interface McpServerDescription {
  server_name: string;
  /** The name shown. */
  exhibit_name?: string;
  description?: string;
  type?: McpServerSource;
  base_url?: string;
  mcp_artifact_id?: number;
}

/** One connector that the service offers. */
export interface McpMarketItem extends McpServerDescription {
  market_item_id?: number;
  /** JSON text: the fields of the credentials, by name. */
  env_config?: string;
  arg_config?: string;
}

/** One connector that the user has added. */
export interface McpAddedServer {
  server_id: number;
  status?: McpConnectionStatus;
  base_info: McpServerDescription & { server_id?: number };
  user_envs?: Record<string, string>;
  user_args?: Record<string, string>;
  market_item_id?: number;
  mcp_artifact_id?: number;
}

/** One connector that a team workspace shares. */
export interface McpTeamServer {
  mcp_workspace_id: number;
  base_info: McpServerDescription;
}

/** Chosen in place of a connector, it has the agent make one. */
export const CUSTOM_MCP_KEY = '__CUSTOM_MCP_KEY__';
