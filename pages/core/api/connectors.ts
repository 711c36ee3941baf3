import type { McpAddedServer, McpMarketItem, McpServerSource, McpTeamServer } from '#contract/records/connector.ts';
import { agentOperation } from './agent-operation.ts';

type OneServer = { server_id: number };

export interface ConnectorRequest {
  server_name: string;
  server_id?: number;
  base_url?: string;
  mcp_server_type?: McpServerSource;
  user_env_configs?: Record<string, string>;
  user_arg_configs?: Record<string, string>;
  mcp_artifact_id?: number;
  market_item_id?: number;
  exhibit_name?: string;
  description?: string;
}

/** Connectors (MCP servers): offered, added, and shared in a team. */
export const mcpApi = {
  getMarketInfo: agentOperation<void, { mcps: McpMarketItem[] }>('mcp/get_market_info'),
  listAddedServer: agentOperation<void, { servers: McpAddedServer[] }>('mcp/list_added_server'),
  listAddTeamMcp: agentOperation<void, { servers: McpTeamServer[] }>('mcp/list_add_team_mcp'),
  addOrEditServer: agentOperation<ConnectorRequest, { info: OneServer }>('mcp/add_or_edit_server', {
    mayBeEmpty: true,
  }),
  removeServer: agentOperation<OneServer>('mcp/remove_server'),
  removeMarketItem: agentOperation<{ market_item_id: number }>('mcp/remove_market_item'),
  removeTeamMcp: agentOperation<{ mcp_workspace_id: number }>('mcp/remove_team_mcp'),
  verifyServer: agentOperation<OneServer>('mcp/verify_server'),
  oauthAuthorization: agentOperation<OneServer & { callback_url: string }, { auth_url: string; need_oauth: boolean }>(
    'mcp/oauth_authorization',
  ),
  oauthCallback: agentOperation<OneServer & { code: string; state?: string }>('mcp/oauth_callback'),
};
