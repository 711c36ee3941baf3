import type { McpAddedServer } from '#contract/records/connector.ts';
import type { ExpertMcpConfig } from '#contract/records/expert.ts';

export const nameOfConnector = ({ name, server_id: id }: ExpertMcpConfig): string => name || String(id ?? '');

/**
 * The connectors of an expert, or of one of its sub-agents, by their names. Those that were there keep all that the
 * service knows of them: whoever uses the expert needs the address to connect.
 */
export const connectorConfigs = (
  names: readonly string[],
  before: readonly ExpertMcpConfig[],
  added: readonly McpAddedServer[],
): ExpertMcpConfig[] =>
  names.map((name) => {
    const known = before.find((config) => nameOfConnector(config) === name);
    const server = added.find(({ base_info: { server_name } }) => server_name === name);
    return known ?? { name, ...(server && { server_id: String(server.server_id) }) };
  });
