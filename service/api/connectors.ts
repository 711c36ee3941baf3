import { type Operations, post } from '../server/operation.ts';

/** No connector is offered until the screen that sets them up exists. */
export const connectorOperations: Operations = {
  'mcp/get_market_info': post({}, () => ({ mcps: [] })),
  'mcp/list_added_server': post({}, () => ({ servers: [] })),
  'mcp/list_add_team_mcp': post({}, () => ({ servers: [] })),
};
