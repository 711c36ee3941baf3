import { McpServerSource, type McpTeamServer } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { EmptyListPicture } from '#pages/icons/app-pictures.tsx';
import { askToDelete } from '../ask-to-delete.ts';
import { changeConnectors } from '../change-connectors.ts';
import { ConnectorMenu } from './ConnectorMenu.tsx';
import { McpAddButton } from './McpAddButton.tsx';
import { McpCard } from './McpCard.tsx';
import { McpCards } from './McpCards.tsx';
import styles from './TeamTab.module.css';

/** What the team shares. */
export function TeamTab() {
  const servers = useAppSelector(({ mcp }) => mcp.mcpTeamMarketList);
  const { canManageConnectors } = useWorkspace();
  const empty = (
    <div className={styles.empty}>
      <EmptyListPicture />
      {t(canManageConnectors ? 'no_mcp_added' : 'no_team_market_mcp_added')}
    </div>
  );
  return (
    <McpCards
      list="mcpTeamMarket"
      cards={servers.map((server) => (
        <TeamCard key={server.mcp_workspace_id} server={server} />
      ))}
      empty={empty}
    />
  );
}

function TeamCard({ server: { mcp_workspace_id, base_info: info } }: { readonly server: McpTeamServer }) {
  const { canManageConnectors } = useWorkspace();
  const { server_name, base_url, type: mcp_server_type, exhibit_name: name = server_name } = info;

  const add = async () => {
    const send = () => mcpApi.addOrEditServer({ server_name, base_url, mcp_server_type });
    if (await changeConnectors(send, t('add_mcp_failed'))) toast.success(t('add_mcp_success'));
  };
  const remove = () =>
    askToDelete(t('delete_mcp_shared', name), async () => {
      const send = () => mcpApi.removeTeamMcp({ mcp_workspace_id });
      const isGone = (await changeConnectors(send, t('delete_mcp_failed'))) !== undefined;
      if (isGone) toast.success(t('mcp_team_market_delete_success'));
      return isGone;
    });

  return (
    <McpCard serverName={server_name} source={mcp_server_type} name={name} description={info.description}>
      {mcp_server_type !== McpServerSource.BUILD_IN && (
        <>
          <McpAddButton name={name} onClick={add} />
          {canManageConnectors && <ConnectorMenu name={name} remove={remove} />}
        </>
      )}
    </McpCard>
  );
}
