import { createSlice, isAnyOf, isFulfilled, isPending, isRejected, type Reducer } from '@reduxjs/toolkit';
import type { SelectedSubAgent } from '#contract/records/chat.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgent, BuiltInToolGroup } from '#contract/records/sub-agent.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import {
  subAgentApi,
  type SubAgentCreateRequest,
  type SubAgentListRequest,
  type SubAgentUpdateRequest,
} from '../../api/sub-agents.ts';
import { createAppThunk } from '../app-thunk.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask, setCurrentChat } from '../shared-actions.ts';
import { trackOperations } from '../track-operations.ts';

export interface SubAgentState {
  subAgents: Record<SubAgentType, SubAgent[]>;
  pagination: Record<SubAgentType, { nextPageIndexId?: string; hasMore: boolean }>;
  buildInToolGroups: BuiltInToolGroup[];
  /** By type; absent until the groups have been fetched. */
  buildInToolGroupsMap?: ToolGroupMap;
  /** Switched on for the next message. */
  selectedSubAgents: SelectedSubAgent[];
  /** Known with their system prompt. */
  detailCachedIds: number[];
  /** Requests whose answers still count; a change of workspace forgets them. */
  openRequests: string[];
  loading: Record<SubAgentOperation, boolean>;
  error: Partial<Record<SubAgentOperation, unknown>>;
}

export type SubAgentOperation = 'list' | 'detail' | 'create' | 'update' | 'delete' | 'toolGroups';

export type ToolGroupMap = Record<number, BuiltInToolGroup>;

const initialState: SubAgentState = {
  subAgents: { [SubAgentType.BuildIn]: [], [SubAgentType.Custom]: [] },
  pagination: { [SubAgentType.BuildIn]: { hasMore: true }, [SubAgentType.Custom]: { hasMore: true } },
  buildInToolGroups: [],
  selectedSubAgents: [],
  detailCachedIds: [],
  openRequests: [],
  loading: { list: false, detail: false, create: false, update: false, delete: false, toolGroups: false },
  error: {},
};

// The results are the service's answers with the request beside them; a refused one changes no state.

export const fetchSubAgentList = createAppThunk(
  'subAgent/fetchList',
  'Failed to fetch sub agent list',
  (request: SubAgentListRequest | undefined) => subAgentApi.listSubAgents(request ?? {}),
);
export const fetchSubAgentDetail = createAppThunk(
  'subAgent/fetchDetail',
  'Failed to fetch sub agent detail',
  (request: { sub_agent_id: number }) => subAgentApi.getSubAgent(request),
);
export const createSubAgent = createAppThunk(
  'subAgent/create',
  'Failed to create sub agent',
  async (request: SubAgentCreateRequest) => ({
    ...(await subAgentApi.createSubAgent(request)),
    createdSubAgent: request,
  }),
);
export const updateSubAgent = createAppThunk(
  'subAgent/update',
  'Failed to update sub agent',
  async (request: SubAgentUpdateRequest) => ({
    ...(await subAgentApi.updateSubAgent(request)),
    updatedSubAgent: request,
  }),
);
export const deleteSubAgent = createAppThunk(
  'subAgent/delete',
  'Failed to delete sub agent',
  async (request: { sub_agent_id: number }) => ({
    ...(await subAgentApi.deleteSubAgent(request)),
    deletedSubAgent: request,
  }),
);
export const fetchToolGroups = createAppThunk(
  'subAgent/fetchToolGroups',
  'Failed to fetch tool groups',
  (request: object | undefined) => subAgentApi.listBuildinToolGroup(request ?? {}),
);

const operations = {
  list: fetchSubAgentList,
  detail: fetchSubAgentDetail,
  create: createSubAgent,
  update: updateSubAgent,
  delete: deleteSubAgent,
  toolGroups: fetchToolGroups,
};
const thunks = Object.values(operations) as [typeof fetchSubAgentList];
const isStarted = isPending(...thunks);
const isSettled = isAnyOf(isFulfilled(...thunks), isRejected(...thunks));

const set = setFieldOf<SubAgentState>();

const asSelected = (subAgent: SubAgent): SelectedSubAgent => ({
  id: subAgent.id,
  name: subAgent.name ?? '',
  type: subAgent.type ?? SubAgentType.BuildIn,
  description: subAgent.description ?? '',
});

const allOf = ({ subAgents }: SubAgentState) => [...subAgents[SubAgentType.BuildIn], ...subAgents[SubAgentType.Custom]];

/** Those that are always on stay. */
function clearSelection(state: SubAgentState): void {
  state.selectedSubAgents = allOf(state)
    .filter(({ id, force_turn_on }) => force_turn_on && id)
    .map(asSelected);
}

export const subAgentSlice = createSlice({
  name: 'subAgent',
  initialState,
  reducers: {
    setSelectedSubAgents: set('selectedSubAgents'),
    clearSelectedSubAgents: clearSelection,
    reset: () => initialState,
  },
  extraReducers: (builder) => {
    builder
      .addCase(leaveTask, clearSelection)
      .addCase(setCurrentChat, (state, { payload: chat }) => {
        state.selectedSubAgents = Array.isArray(chat.sub_agents) ? chat.sub_agents : [];
      })
      .addCase(fetchSubAgentList.fulfilled, (state, { payload: answer, meta: { arg: request } }) => {
        if (!isAccepted(answer) || !request?.type) return;
        const { next_page_index_id: cursor } = request;
        // The list has begun anew since this page was asked for.
        if (cursor && cursor !== state.pagination[request.type].nextPageIndexId) return;
        const found = answer.sub_agents ?? [];
        for (const subAgent of found) {
          const isNew = !state.selectedSubAgents.some(({ id }) => id === subAgent.id);
          if (subAgent.force_turn_on && subAgent.id && isNew) state.selectedSubAgents.push(asSelected(subAgent));
        }
        const nextPageIndexId = answer.next_page_index_id;
        state.pagination[request.type] = { nextPageIndexId, hasMore: Boolean(nextPageIndexId) };
        state.subAgents[request.type] = cursor ? [...state.subAgents[request.type], ...found] : found;
      })
      .addCase(fetchSubAgentDetail.fulfilled, (state, { payload: answer }) => {
        const detail = answer.sub_agent;
        if (!isAccepted(answer) || !detail) return;
        const list = state.subAgents[detail.type ?? SubAgentType.Custom];
        const place = list.findIndex(({ id }) => id === detail.id);
        if (place >= 0) list[place] = detail;
        if (!state.detailCachedIds.includes(detail.id)) state.detailCachedIds.push(detail.id);
      })
      .addCase(createSubAgent.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer) || !answer.sub_agent_id) return;
        const subAgent = { ...answer.createdSubAgent, id: answer.sub_agent_id, type: SubAgentType.Custom };
        state.subAgents[SubAgentType.Custom].unshift(subAgent);
      })
      .addCase(updateSubAgent.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) return;
        const subAgent = allOf(state).find(({ id }) => id === answer.updatedSubAgent.sub_agent_id);
        if (subAgent) Object.assign(subAgent, answer.updatedSubAgent);
      })
      .addCase(deleteSubAgent.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) return;
        const isOther = ({ id }: { id: number }) => id !== answer.deletedSubAgent.sub_agent_id;
        for (const type of Object.values(SubAgentType)) state.subAgents[type] = state.subAgents[type].filter(isOther);
        state.selectedSubAgents = state.selectedSubAgents.filter(isOther);
        state.detailCachedIds = state.detailCachedIds.filter((id) => isOther({ id }));
      })
      .addCase(fetchToolGroups.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) {
          state.error.toolGroups = answer.base_resp?.status_msg ?? '';
          return;
        }
        if (!answer.tool_groups) return;
        state.buildInToolGroups = answer.tool_groups;
        const known = (state.buildInToolGroupsMap ??= {});
        for (const group of answer.tool_groups) known[group.type] = group;
      })
      .addMatcher(isStarted, (state, { meta }) => {
        state.openRequests.push(meta.requestId);
      })
      .addMatcher(isSettled, (state, { meta }) => {
        state.openRequests = state.openRequests.filter((id) => id !== meta.requestId);
      });
    trackOperations(builder, operations);
  },
});
export const subAgentActions = subAgentSlice.actions;

/** What was asked for before the slice was emptied belongs to another workspace: its answer changes nothing. */
export const subAgentReducer: Reducer<SubAgentState> = (state, action) => {
  const isLate = isSettled(action) && !state?.openRequests.includes(action.meta.requestId);
  return state && isLate ? state : subAgentSlice.reducer(state, action);
};
