import type { McpAddedServer, McpMarketItem } from '#contract/records/connector.ts';

/**
 * The connector that a dialog works on. One with `base_info` has been added, one with `market_item_id` is offered, any
 * other was made in a chat or is being described.
 */
export type SelectedMcp = McpAddedServer | Partial<McpMarketItem>;
