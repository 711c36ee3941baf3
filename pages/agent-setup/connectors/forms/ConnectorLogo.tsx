import { hasLogo, McpServerIcon, type McpServerIconProps } from '../McpServerIcon.tsx';

/** The large picture of a connector; without a logo it is the one of all connectors. */
export const ConnectorLogo = ({ serverName, source }: Pick<McpServerIconProps, 'serverName' | 'source'>) => (
  <McpServerIcon serverName={hasLogo(serverName, source) ? serverName : ''} size={40} />
);
