import { z } from 'zod';
import { McpServerSource } from '#contract/records/connector.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';

const credentials = z.record(z.string(), z.string()).optional();

export function connectorOperations({ connectors, connections }: Cloud): Operations {
  const one = { server_id: z.int() };
  return {
    'mcp/get_market_info': post({}, () => ({ mcps: connectors.market() })),
    'mcp/list_added_server': post({}, () => ({ servers: connectors.added() })),
    'mcp/list_add_team_mcp': post({}, () => ({ servers: connectors.shared() })),
    'mcp/add_or_edit_server': post(
      {
        server_name: z.string().trim().min(1),
        server_id: z.int().optional(),
        base_url: z.string().optional(),
        mcp_server_type: z.enum(McpServerSource).optional(),
        mcp_artifact_id: z.int().optional(),
        exhibit_name: z.string().optional(),
        description: z.string().optional(),
        user_env_configs: credentials,
        user_arg_configs: credentials,
      },
      (form) => ({ info: { server_id: connectors.save(form) } }),
    ),
    'mcp/verify_server': post(one, ({ server_id: id }) => connectors.check(id)),
    'mcp/remove_server': post(one, ({ server_id: id }) => connectors.remove(id)),
    'mcp/remove_market_item': post({ market_item_id: z.int() }, (body) => connectors.removeOffer(body.market_item_id)),
    'mcp/remove_team_mcp': post({ mcp_workspace_id: z.int() }, (body) =>
      connectors.removeShared(body.mcp_workspace_id),
    ),
    'mcp/oauth_authorization': post({ ...one, callback_url: z.url() }, async ({ server_id: id, callback_url }) => {
      const address = await connections.connect(id, callback_url);
      return { auth_url: address ?? '', need_oauth: address !== undefined };
    }),
    'mcp/oauth_callback': post({ ...one, code: z.string(), state: z.string().optional() }, (body) =>
      connections.finishSignIn(body.server_id, body.code, body.state),
    ),
  };
}
