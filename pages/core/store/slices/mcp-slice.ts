import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { McpAddedServer, McpMarketItem, McpTeamServer } from '#contract/records/connector.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import { mcpApi } from '../../api/connectors.ts';
import { createAppThunk } from '../app-thunk.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask, setCurrentChat } from '../shared-actions.ts';

export const McpTab = { Market: 'market', TeamMarket: 'team_market', Added: 'added' } as const;
export type McpTab = (typeof McpTab)[keyof typeof McpTab];

/** Connectors. */
export interface McpState {
  mcpMarketList: McpMarketItem[];
  mcpAddedServers: McpAddedServer[];
  mcpTeamMarketList: McpTeamServer[];
  mcpActiveTab: McpTab;
  /** By server name. */
  mcpMap: Record<string, McpMarketItem | McpAddedServer>;
  /** Server names, or the key of the custom entry alone. */
  selectedMcps: string[];
  /** Built-in connectors found signed in. */
  mcpAdded: string[];
  loading: Record<McpList, boolean>;
  error: Record<McpList, boolean>;
}

export type McpList = 'mcpMarket' | 'mcpAdded' | 'mcpTeamMarket';

/** Selects the user's own connectors; never together with a single one. */
export const CUSTOM_MCP_KEY = '__CUSTOM_MCP_KEY__';

const initialState: McpState = {
  mcpMarketList: [],
  mcpAddedServers: [],
  mcpTeamMarketList: [],
  mcpActiveTab: McpTab.Market,
  mcpMap: {},
  selectedMcps: [],
  mcpAdded: [],
  loading: { mcpMarket: false, mcpAdded: false, mcpTeamMarket: false },
  error: { mcpMarket: false, mcpAdded: false, mcpTeamMarket: false },
};

// Each gives the service's answer; the state follows only one that was not refused.

export const fetchMarketList = createAppThunk('mcp/fetchMarketList', 'Failed to fetch MCP market list', () =>
  mcpApi.getMarketInfo(),
);
export const fetchAddedServers = createAppThunk('mcp/fetchAddedServers', 'Failed to fetch added MCP servers', () =>
  mcpApi.listAddedServer(),
);
export const fetchTeamMarketList = createAppThunk(
  'mcp/fetchTeamMarketList',
  'Failed to fetch team MCP market list',
  () => mcpApi.listAddTeamMcp(),
);

/** Loads the list that the connector dialog shows. */
export const fetchDataByActiveTab = createAppThunk(
  'mcp/fetchDataByActiveTab',
  'Failed to fetch MCP servers',
  async (_argument: void, { dispatch, getState }) => {
    const { mcpActiveTab } = getState().mcp;
    if (mcpActiveTab === McpTab.Market) await dispatch(fetchMarketList());
    else if (mcpActiveTab === McpTab.TeamMarket) await dispatch(fetchTeamMarketList());
    else await dispatch(fetchAddedServers());
  },
);

const set = setFieldOf<McpState>();

export const mcpSlice = createSlice({
  name: 'mcp',
  initialState,
  reducers: {
    setMcpActiveTab: set('mcpActiveTab'),
    /** Switches one entry on or off. */
    handleSelectMcp(state, { payload: key }: PayloadAction<string>) {
      const isSelected = state.selectedMcps.includes(key);
      if (key === CUSTOM_MCP_KEY) {
        state.selectedMcps = isSelected ? [] : [CUSTOM_MCP_KEY];
        return;
      }
      const others = state.selectedMcps.filter((name) => name !== CUSTOM_MCP_KEY && name !== key);
      state.selectedMcps = isSelected ? others : [...others, key];
    },
    addMcpAdded(state, { payload: name }: PayloadAction<string>) {
      if (!state.mcpAdded.includes(name)) state.mcpAdded.push(name);
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(leaveTask, (state) => {
        state.selectedMcps = [];
      })
      .addCase(setCurrentChat, (state, { payload: chat }) => {
        state.selectedMcps = chat.selected_mcps ?? [];
      })
      .addCase(fetchMarketList.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) return;
        state.mcpMarketList = answer.mcps ?? [];
        for (const item of state.mcpMarketList) state.mcpMap[item.server_name] = item;
      })
      .addCase(fetchAddedServers.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) return;
        state.mcpAddedServers = answer.servers ?? [];
        for (const server of state.mcpAddedServers) state.mcpMap[server.base_info.server_name] = server;
      })
      .addCase(fetchTeamMarketList.fulfilled, (state, { payload: answer }) => {
        if (isAccepted(answer)) state.mcpTeamMarketList = answer.servers ?? [];
      });

    const lists = { mcpMarket: fetchMarketList, mcpAdded: fetchAddedServers, mcpTeamMarket: fetchTeamMarketList };
    for (const [list, fetchList] of Object.entries(lists) as [McpList, typeof fetchMarketList][]) {
      builder.addMatcher(fetchList.pending.match, (state) => {
        state.loading[list] = true;
        state.error[list] = false;
      });
      builder.addMatcher(fetchList.settled, (state, { meta }) => {
        state.loading[list] = false;
        state.error[list] = meta.requestStatus === 'rejected';
      });
    }
  },
});
export const mcpActions = mcpSlice.actions;
