import type { McpAddedServer, McpMarketItem } from '#contract/records/connector.ts';

export const McpActionType = { Add: 'add', Edit: 'edit', Delete: 'delete' } as const;
export type McpActionType = (typeof McpActionType)[keyof typeof McpActionType];

/** The connector that the connector dialogs work on: an added one, an offered one, or one being described. */
export type SelectedMcp = McpAddedServer | Partial<McpMarketItem>;
