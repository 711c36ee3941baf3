import { type McpMarketItem, McpServerSource } from '#contract/records/connector.ts';
import { googleApiOf } from '#pages/core/google-tokens.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { authorizeGoogleConnector } from '../authorize-google-connector.ts';
import { McpAddButton } from './McpAddButton.tsx';
import { McpCard } from './McpCard.tsx';
import { McpCards } from './McpCards.tsx';

/** What the service offers. */
export function MarketTab() {
  const items = useAppSelector(({ mcp }) => mcp.mcpMarketList);
  return (
    <McpCards
      list="mcpMarket"
      cards={items.map((item) => (
        <MarketCard key={item.market_item_id ?? item.server_name} item={item} />
      ))}
    />
  );
}

function MarketCard({ item }: { readonly item: McpMarketItem }) {
  const { server_name: serverName, exhibit_name: name = serverName, description, type } = item;
  const add = () =>
    googleApiOf(item) ? authorizeGoogleConnector(item, name) : openDialog('connectorSettings', { connector: item });
  return (
    <McpCard serverName={serverName} source={type} name={name} description={description}>
      <McpAddButton name={name} disabled={type === McpServerSource.BUILD_IN} onClick={add} />
    </McpCard>
  );
}
