import { createSlice, isAnyOf, type PayloadAction } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';
import { leaveTask, resetHistory, setCurrentChat, setCurrentChatId } from '../shared-actions.ts';

export interface DesktopState {
  isMaximized: boolean;
  isFullScreen: boolean;
  /** Working folder of the open chat. */
  workspaceDir?: string;
  /** Picked for the next new chat. */
  userSelectedWorkspaceDir?: string;
  /** By chat id. */
  workspaceDirMap: Record<string, string>;
}

const initialState: DesktopState = {
  isMaximized: false,
  isFullScreen: false,
  workspaceDirMap: {},
};
const set = setFieldOf<DesktopState>();

export const desktopSlice = createSlice({
  name: 'desktop',
  initialState,
  reducers: {
    setIsMaximized: set('isMaximized'),
    setIsFullScreen: set('isFullScreen'),
    setWorkspaceDir: set('workspaceDir'),
    setUserSelectedWorkspaceDir: set('userSelectedWorkspaceDir'),
    setWorkspaceDirMap(state, { payload }: PayloadAction<{ chatId: number; workspaceDir: string }>) {
      state.workspaceDirMap[payload.chatId] = payload.workspaceDir;
    },
  },
  // The folder on screen is always that of the chat on screen.
  extraReducers: (builder) => {
    builder
      .addCase(setCurrentChat, (state, { payload: chat }) => {
        if (chat.workspace_dir) state.workspaceDirMap[chat.chat_id] ??= chat.workspace_dir;
        state.workspaceDir = state.workspaceDirMap[chat.chat_id];
      })
      .addCase(setCurrentChatId, (state, { payload: chatId }) => {
        state.workspaceDir = state.workspaceDirMap[chatId ?? 0];
      })
      .addMatcher(isAnyOf(leaveTask, resetHistory), (state) => {
        delete state.workspaceDir;
      });
  },
});
export const desktopActions = desktopSlice.actions;
