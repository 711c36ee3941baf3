import { createSlice } from '@reduxjs/toolkit';
import type { WorkspaceDetail, WorkspaceMember } from '#contract/records/workspace.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import { workspaceApi } from '../../api/workspaces.ts';
import { createAppThunk } from '../app-thunk.ts';
import { setFieldOf } from '../set-field.ts';

export interface WorkspaceState {
  /** Joined members and pending invitations. */
  currentWorkspaceMembers: WorkspaceMember[];
  workspaceDetail?: WorkspaceDetail;
  /** True until the first detail has come, or there is none to come. */
  isWorkspaceDetailLoading: boolean;
}

const initialState: WorkspaceState = { currentWorkspaceMembers: [], isWorkspaceDetailLoading: true };
const set = setFieldOf<WorkspaceState>();

export const workspaceSlice = createSlice({
  name: 'workspace',
  initialState,
  reducers: {
    setCurrentWorkspaceMembers: set('currentWorkspaceMembers'),
    setWorkspaceDetail: set('workspaceDetail'),
    setIsWorkspaceDetailLoading: set('isWorkspaceDetailLoading'),
  },
});
export const workspaceActions = workspaceSlice.actions;

/** Never rejects: a list that does not come leaves the old one. */
export const fetchWorkspaceMembers = createAppThunk(
  'user/fetchWorkspaceMembers',
  '',
  async (request: { workspace_id: number }, { dispatch }) => {
    try {
      const answer = await workspaceApi.listWorkspaceMembers(request);
      if (isAccepted(answer)) dispatch(workspaceActions.setCurrentWorkspaceMembers(answer.members ?? []));
    } catch (error) {
      console.error('Failed to fetch workspace members:', error);
    }
  },
);

/** Never rejects. */
export const fetchWorkspaceDetail = createAppThunk(
  'user/fetchWorkspaceDetail',
  '',
  async (request: { workspace_id: number }, { dispatch }) => {
    try {
      const answer = await workspaceApi.getWorkspaceDetail(request);
      if (isAccepted(answer)) dispatch(workspaceActions.setWorkspaceDetail(answer.workspace_detail));
    } catch (error) {
      console.error('Failed to fetch workspace detail:', error);
    } finally {
      dispatch(workspaceActions.setIsWorkspaceDetailLoading(false));
    }
  },
);
