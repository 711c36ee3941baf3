import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import {
  CUSTOM_MCP_KEY,
  type McpAddedServer,
  type McpMarketItem,
  type McpTeamServer,
} from '#contract/records/connector.ts';
import { type Answer, isAccepted } from '../../api/agent-operation.ts';
import { mcpApi } from '../../api/connectors.ts';
import type { RequestOptions } from '../../api/send-request.ts';
import { type AppThunk, createAppThunk } from '../app-thunk.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask, leaveWorkspace, logout, setCurrentChat } from '../shared-actions.ts';

export const McpTab = { Market: 'market', TeamMarket: 'team_market', Added: 'added' } as const;
export type McpTab = (typeof McpTab)[keyof typeof McpTab];

/** Connectors. */
export interface McpState {
  mcpMarketList: McpMarketItem[];
  mcpAddedServers: McpAddedServer[];
  mcpTeamMarketList: McpTeamServer[];
  mcpActiveTab: McpTab;
  /** By server name, which users choose as they like: the record has no names of its own. */
  mcpMap: Record<string, McpMarketItem | McpAddedServer>;
  /** Server names, or the key of the custom entry alone. */
  selectedMcps: string[];
  /** The requests for each list that are underway, the newest last. */
  asked: Partial<Record<McpList, string[]>>;
  /** Whether the list is there; it may be empty. */
  known: Record<McpList, boolean>;
  loading: Record<McpList, boolean>;
  /** The last request failed or was refused; the list is that of the one before. */
  error: Record<McpList, boolean>;
}

export type McpList = 'mcpMarket' | 'mcpAdded' | 'mcpTeamMarket';

const NONE: Record<McpList, boolean> = { mcpMarket: false, mcpAdded: false, mcpTeamMarket: false };

const initialState: McpState = {
  mcpMarketList: [],
  mcpAddedServers: [],
  mcpTeamMarketList: [],
  mcpActiveTab: McpTab.Market,
  mcpMap: Object.create(null) as McpState['mcpMap'],
  selectedMcps: [],
  asked: {},
  known: NONE,
  loading: NONE,
  error: NONE,
};

// Each gives the service's answer; the state follows only one that was not refused.

export const fetchMarketList = createAppThunk(
  'mcp/fetchMarketList',
  'Failed to fetch MCP market list',
  (options: RequestOptions | void) => mcpApi.getMarketInfo(undefined, options ?? {}),
);
export const fetchAddedServers = createAppThunk(
  'mcp/fetchAddedServers',
  'Failed to fetch added MCP servers',
  (options: RequestOptions | void) => mcpApi.listAddedServer(undefined, options ?? {}),
);
export const fetchTeamMarketList = createAppThunk(
  'mcp/fetchTeamMarketList',
  'Failed to fetch team MCP market list',
  (options: RequestOptions | void) => mcpApi.listAddTeamMcp(undefined, options ?? {}),
);

const FETCH_OF_TAB = {
  [McpTab.Market]: fetchMarketList,
  [McpTab.TeamMarket]: fetchTeamMarketList,
  [McpTab.Added]: fetchAddedServers,
} as const;

/** Loads the list that the connector dialog shows. */
export const fetchDataByActiveTab = createAppThunk(
  'mcp/fetchDataByActiveTab',
  'Failed to fetch MCP servers',
  async (options: RequestOptions | void, { dispatch, getState }) => {
    await dispatch(FETCH_OF_TAB[getState().mcp.mcpActiveTab](options));
  },
);

const set = setFieldOf<McpState>();

/** Answers whether what a request brings still counts: nothing does that was asked before an answer that is there. */
function settle({ asked, loading }: McpState, list: McpList, requestId: string): boolean {
  const place = asked[list]?.indexOf(requestId) ?? -1;
  if (place < 0) return false;
  asked[list] = asked[list]!.slice(place + 1);
  loading[list] = asked[list].length > 0;
  return true;
}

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
  },
  extraReducers: (builder) => {
    builder
      .addCase(logout, () => initialState)
      .addCase(leaveWorkspace, ({ mcpActiveTab, selectedMcps }) => ({ ...initialState, mcpActiveTab, selectedMcps }))
      .addCase(leaveTask, (state) => {
        state.selectedMcps = [];
      })
      .addCase(setCurrentChat, (state, { payload: chat }) => {
        state.selectedMcps = chat.selected_mcps ?? [];
      });

    const follow = <Payload>(
      list: McpList,
      fetchList: AppThunk<Answer<Payload>, RequestOptions | void>,
      take: (state: McpState, answer: Answer<Payload>) => void,
    ) =>
      builder
        .addCase(fetchList.pending, (state, { meta }) => {
          (state.asked[list] ??= []).push(meta.requestId);
          state.loading[list] = true;
          state.error[list] = false;
        })
        .addCase(fetchList.rejected, (state, { meta }) => {
          if (settle(state, list, meta.requestId) && !state.loading[list]) state.error[list] = true;
        })
        .addCase(fetchList.fulfilled, (state, { meta, payload: answer }) => {
          if (!settle(state, list, meta.requestId)) return;
          if (!isAccepted(answer)) {
            state.error[list] = !state.loading[list];
            return;
          }
          state.known[list] = true;
          take(state, answer);
        });

    follow('mcpMarket', fetchMarketList, (state, { mcps }) => {
      state.mcpMarketList = mcps ?? [];
      for (const item of state.mcpMarketList) state.mcpMap[item.server_name] = item;
    });
    follow('mcpAdded', fetchAddedServers, (state, { servers }) => {
      state.mcpAddedServers = servers ?? [];
      for (const server of state.mcpAddedServers) state.mcpMap[server.base_info.server_name] = server;
    });
    follow('mcpTeamMarket', fetchTeamMarketList, (state, { servers }) => {
      state.mcpTeamMarketList = servers ?? [];
    });
  },
});
export const mcpActions = mcpSlice.actions;
