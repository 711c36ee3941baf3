import { type McpAddedServer, McpConnectionStatus, McpServerSource } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { authorizeGoogleConnector } from '../authorize-google-connector.ts';
import { removeServer } from '../ask-to-delete.ts';
import { CardButton } from './CardButton.tsx';
import { changeConnectors } from '../change-connectors.ts';
import { connectMcpOauth } from '../connect-mcp-oauth.ts';
import { connectorState, isShutOut } from '../connector-state.ts';
import { ConnectorMenu } from './ConnectorMenu.tsx';
import { McpCard } from './McpCard.tsx';
import { McpCards } from './McpCards.tsx';
import { presetMcpServers } from '../preset-mcp-servers.ts';
import styles from './McpCard.module.css';

/** What the agent can use: the connectors that the user has added, and those that everybody has. */
export function AddedTab() {
  const servers = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const cards = servers.map((server) => <AddedCard key={server.server_id} server={server} />);
  const presets = presetMcpServers().map(({ key, text, desc }) => (
    <McpCard key={key} serverName={key} name={text} description={desc} />
  ));
  return <McpCards list="mcpAdded" cards={[...cards, ...presets]} />;
}

const TAGS = {
  [McpServerSource.UserCustomized]: 'user_custom_mcp',
  [McpServerSource.AgentArtifact]: 'agent_custom_mcp',
} as const;

function AddedCard({ server }: { readonly server: McpAddedServer }) {
  const { server_name: serverName, exhibit_name: name = serverName, description, type } = server.base_info;
  const tag = type && type in TAGS ? t(TAGS[type as keyof typeof TAGS]) : undefined;
  return (
    <McpCard serverName={serverName} source={type} name={name} description={description} tag={tag}>
      <ServerState server={server} name={name} />
    </McpCard>
  );
}

/** How an added connector is, and what can be done with it. */
function ServerState({ server, name }: { readonly server: McpAddedServer; readonly name: string }) {
  const { canManageConnectors } = useWorkspace();
  const settings = useAppSelector(({ user }) => user.userExtraInfo);
  const { server_id, status, base_info: info } = server;
  const state = connectorState(server, settings);
  if (state === 'verifying') {
    return (
      <>
        <Spinner size={14} />
        {t('mcp_verifying')}
      </>
    );
  }
  const isOwn = info.type === McpServerSource.UserCustomized;
  const connect = () => {
    if (isOwn) return connectMcpOauth(server_id);
    if (isShutOut(info, settings)) return authorizeGoogleConnector(info, name);
    return changeConnectors(() => mcpApi.verifyServer({ server_id }), t('connect_mcp_failed'));
  };
  const entries: DropdownMenuItem[] = [];
  if (isOwn || state === 'failed') {
    const label = t(isOwn && status === McpConnectionStatus.CONNECTED ? 'refresh' : 'connect');
    entries.push({ key: 'connect', label, onClick: () => void connect() });
  }
  if (!isOwn) {
    const edit = () => openDialog('connectorSettings', { connector: server });
    entries.push({ key: 'edit', label: t('edit'), onClick: edit });
  }
  const mayRemove = !isOwn || canManageConnectors;
  return (
    <>
      {state === 'failed' && <span className={styles.error}>{t('mcp_error')}</span>}
      {state === 'unfinished' && (
        <CardButton label={t('mcp_connect_named', name)} onClick={connect}>
          {t('connect')}
        </CardButton>
      )}
      {info.type !== McpServerSource.BUILD_IN && (
        <ConnectorMenu name={name} entries={entries} remove={mayRemove ? () => removeServer(server) : undefined} />
      )}
    </>
  );
}
