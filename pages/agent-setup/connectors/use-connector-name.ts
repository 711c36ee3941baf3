import { useAppSelector } from '#pages/core/store/hooks.ts';
import { presetMcpServers } from './preset-mcp-servers.ts';

/** Tells by which name users know a connector. */
export function useConnectorName(): (serverName: string) => string {
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const offered = useAppSelector(({ mcp }) => mcp.mcpMarketList);
  const infos = [...added.map(({ base_info: info }) => info), ...offered];
  return (serverName) =>
    infos.find(({ server_name: name }) => name === serverName)?.exhibit_name ||
    presetMcpServers().find(({ key }) => key === serverName)?.text ||
    serverName;
}
