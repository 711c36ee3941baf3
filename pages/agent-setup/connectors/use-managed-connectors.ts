import { type McpMarketItem, McpServerSource } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { askToDelete, removeServer } from './ask-to-delete.ts';
import { changeConnectors } from './change-connectors.ts';

interface ManagedConnector {
  readonly id: number;
  readonly serverName: string;
  readonly source?: McpServerSource | undefined;
  readonly name: string;
  readonly description?: string;
  readonly tag?: string;
  /** Asks first. */
  readonly remove: (onRemoved: () => void) => void;
}

/** What the user may delete: of the connectors that they added, or else of those that the agent made. */
export function useManagedConnectors(): readonly ManagedConnector[] {
  const { canManageConnectors } = useWorkspace();
  const isAddedOpen = useAppSelector(({ mcp }) => mcp.mcpActiveTab === McpTab.Added);
  const servers = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const offers = useAppSelector(({ mcp }) => mcp.mcpMarketList);
  if (!isAddedOpen) {
    return offers.flatMap((offer) => (offer.type === McpServerSource.AgentArtifact ? describeOffer(offer) : []));
  }
  return servers
    .filter(({ base_info: { type } }) => type !== McpServerSource.UserCustomized || canManageConnectors)
    .map((server) => ({
      id: server.server_id,
      ...describe(server.base_info),
      tag: server.base_info.type === McpServerSource.AgentArtifact ? t('custom_mcp_tag') : undefined,
      remove: (onRemoved) => removeServer(server, onRemoved),
    }));
}

const describe = ({
  server_name: serverName,
  type: source,
  exhibit_name: name = serverName,
  description,
}: McpMarketItem) => ({
  serverName,
  source,
  name,
  description,
});

function describeOffer(offer: McpMarketItem): ManagedConnector | [] {
  const { market_item_id: id } = offer;
  if (id === undefined) return [];
  const shown = describe(offer);
  const remove = (onRemoved: () => void) =>
    askToDelete(t('delete_mcp_offer', shown.name), async () => {
      const send = () => mcpApi.removeMarketItem({ market_item_id: id });
      const isGone = (await changeConnectors(send, t('delete_mcp_failed'))) !== undefined;
      if (isGone) onRemoved();
      return isGone;
    });
  return { id, ...shown, remove };
}
