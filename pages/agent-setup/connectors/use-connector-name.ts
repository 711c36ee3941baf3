import { useAppSelector } from '#pages/core/store/hooks.ts';
import { presetMcpServers } from './preset-mcp-servers.ts';

/** Tells by which name users know a connector. */
export function useConnectorName(): (serverName: string) => string {
  const servers = useAppSelector(({ mcp }) => mcp.mcpMap);
  return (serverName) => {
    const server = servers[serverName];
    const exhibited = server && ('base_info' in server ? server.base_info : server).exhibit_name;
    return exhibited || presetMcpServers().find(({ key }) => key === serverName)?.text || serverName;
  };
}
