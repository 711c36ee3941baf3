import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { BackendConfig } from '#contract/records/chat.ts';

/**
 * Project settings for the chat to come. The message that begins it takes them along; no other does. They outlive a
 * session that has expired: there may be secrets among them, which are kept nowhere else.
 */
export interface ProjectDraft {
  instructions?: string;
  backendConfig?: BackendConfig;
}

/** An absent field keeps its value. */
type ProjectDraftChange = Pick<ProjectDraft, 'instructions'> &
  Pick<BackendConfig, 'sensitive_param' | 'supabase_config'>;

const initialState: ProjectDraft = {};

export const projectDraftSlice = createSlice({
  name: 'projectDraft',
  initialState,
  reducers: {
    updateProjectDraft(state, { payload }: PayloadAction<ProjectDraftChange>) {
      if (payload.instructions !== undefined) state.instructions = payload.instructions || undefined;
      const { sensitive_param, supabase_config } = payload;
      state.backendConfig = {
        ...state.backendConfig,
        ...(sensitive_param && { sensitive_param }),
        ...(supabase_config && { supabase_config }),
      };
    },
    clearProjectDraft: () => initialState,
  },
});
export const projectDraftActions = projectDraftSlice.actions;
