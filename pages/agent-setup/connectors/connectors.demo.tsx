import { useState } from 'react';
import { Provider } from 'react-redux';
import { type McpAddedServer, McpConnectionStatus, McpServerSource } from '#contract/records/connector.ts';
import { WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { AddedTab } from './cards/AddedTab.tsx';
import { ConnectorForm } from './forms/ConnectorForm.tsx';
import { CustomServerForm } from './forms/CustomServerForm.tsx';
import { MarketTab } from './cards/MarketTab.tsx';
import { TeamTab } from './cards/TeamTab.tsx';

const { EXTENSION, AgentArtifact, UserCustomized, BUILD_IN } = McpServerSource;
const { ADDED, CONNECTED, Verifying, VALIDATION_FAILED } = McpConnectionStatus;

const slack = { server_name: 'orbisk_slack', exhibit_name: 'Slack', description: 'Read channels and post messages' };
const tides = { server_name: 'tides', exhibit_name: 'A name that is far too long for the card of a connector' };
const added: McpAddedServer[] = [
  { server_id: 1, status: CONNECTED, base_info: { ...slack, type: EXTENSION }, user_envs: { SLACK_TEAM_ID: 'T1' } },
  { server_id: 2, status: Verifying, base_info: { ...slack, type: EXTENSION } },
  { server_id: 3, status: VALIDATION_FAILED, base_info: { ...slack, type: EXTENSION } },
  { server_id: 4, status: CONNECTED, base_info: { ...tides, type: UserCustomized } },
  { server_id: 6, status: ADDED, base_info: { server_name: 'ferries', exhibit_name: 'Ferries', type: UserCustomized } },
  { server_id: 5, status: CONNECTED, base_info: { server_name: 'log', exhibit_name: 'Log', type: AgentArtifact } },
];

function openStore() {
  Object.assign(globalThis, { desktopPlatform: { platform: 'linux', edition: 'global' } });
  const team = { workspace_id: 1, workspace_type: WorkspaceType.TEAM, role: WorkspaceRole.OWNER, selected: true };
  return keepStore(
    buildStore(pageReducers, {
      user: { workspaces: [team] },
      mcp: {
        known: { mcpMarket: true, mcpAdded: true, mcpTeamMarket: true },
        mcpAddedServers: added,
        mcpMarketList: [{ ...slack }, { server_name: 'orbisk_google_maps', exhibit_name: 'Maps', type: BUILD_IN }],
        mcpTeamMarketList: [{ mcp_workspace_id: 1, base_info: { ...tides, type: UserCustomized } }],
      },
    }),
  );
}

const nothing = () => {};

export default function ConnectorsDemo() {
  const [store] = useState(openStore);
  const states = {
    Market: <MarketTab />,
    'Team Custom': <TeamTab />,
    Added: <AddedTab />,
    'offered, to be added': <ConnectorForm connector={{ ...slack, market_item_id: 1 }} close={nothing} />,
    'added, to be changed': <ConnectorForm connector={added[0]!} close={nothing} />,
    'made in a chat': <ConnectorForm connector={{ server_name: 'log', exhibit_name: 'Log' }} close={nothing} />,
    'by its address': <CustomServerForm onCancel={nothing} onAdded={nothing} />,
  };
  return (
    <Provider store={store}>
      <DemoStates>
        {Object.entries(states).map(([name, view]) => (
          <DemoState key={name} name={name}>
            <div style={{ width: name.includes(' ') && name !== 'Team Custom' ? 552 : 948 }}>{view}</div>
          </DemoState>
        ))}
      </DemoStates>
    </Provider>
  );
}
