import { createSlice } from '@reduxjs/toolkit';
import type { WorkspaceDetail, WorkspaceMember } from '#contract/records/workspace.ts';
import { accepted } from '../../api/agent-operation.ts';
import { QUIETLY } from '../../api/quietly.ts';
import { workspaceApi } from '../../api/workspaces.ts';
import { createAppThunk } from '../app-thunk.ts';
import { selectCurrentWorkspace } from '../current-workspace.ts';
import { setFieldOf } from '../set-field.ts';
import type { AppState } from '../state.ts';

/** Each record names the workspace that it was loaded for, which need not be the current one any more. */
export interface WorkspaceState {
  workspaceDetail?: WorkspaceDetail;
  /** Joined members and pending invitations. */
  currentWorkspaceMembers?: OneWorkspace & { members: WorkspaceMember[] };
}
type OneWorkspace = { workspace_id: number };

const set = setFieldOf<WorkspaceState>();

export const workspaceSlice = createSlice({
  name: 'workspace',
  initialState: (): WorkspaceState => ({}),
  reducers: {
    setCurrentWorkspaceMembers: set('currentWorkspaceMembers'),
    setWorkspaceDetail: set('workspaceDetail'),
  },
});
export const workspaceActions = workspaceSlice.actions;

/** An answer for a workspace that the user has left meanwhile would replace what is known of the new one. */
const isCurrent = (state: AppState, { workspace_id: id }: OneWorkspace) =>
  selectCurrentWorkspace(state)?.workspace_id === id;

export const fetchWorkspaceMembers = createAppThunk(
  'user/fetchWorkspaceMembers',
  'Failed to fetch workspace members',
  async (request: OneWorkspace, { dispatch, getState }) => {
    const answer = accepted(await workspaceApi.listWorkspaceMembers(request, QUIETLY));
    if (!isCurrent(getState(), request)) return;
    dispatch(workspaceActions.setCurrentWorkspaceMembers({ ...request, members: answer.members ?? [] }));
  },
);

export const fetchWorkspaceDetail = createAppThunk(
  'user/fetchWorkspaceDetail',
  'Failed to fetch workspace detail',
  async (request: OneWorkspace, { dispatch, getState }) => {
    const answer = accepted(await workspaceApi.getWorkspaceDetail(request, QUIETLY));
    if (isCurrent(getState(), request)) dispatch(workspaceActions.setWorkspaceDetail(answer.workspace_detail));
  },
);
