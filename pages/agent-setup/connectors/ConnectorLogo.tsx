import { connectorLogos } from '#pages/icons/connector-logos.tsx';
import { McpServerIcon } from './McpServerIcon.tsx';

/** The large picture of a connector; without a logo it is the one of all connectors. */
export const ConnectorLogo = ({ serverName }: { readonly serverName: string }) => (
  <McpServerIcon serverName={Object.hasOwn(connectorLogos, serverName) ? serverName : ''} size={40} />
);
