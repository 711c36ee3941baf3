import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { AgentConfig, ChatSceneTab } from '#contract/records/agent-config.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import { userServiceApi } from '../../api/users.ts';
import { createAppThunk } from '../app-thunk.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';
import { StudioTab, studioActions } from './studio-slice.ts';

/** The page's frame. */
export interface GlobalState {
  isMobile: boolean;
  isShare: boolean;
  lang: 'en' | 'zh';
  menuCollapsed: boolean;
  /** The panel beside the chat has taken the room of the sidebar, which comes back when it closes. */
  isMenuFoldedForStudio: boolean;
  /** What has been loaded since the page started. */
  inited: { sidebar: boolean };
  hasActiveModal: boolean;
  isAgentBusy: boolean;
  agentConfig?: AgentConfig;
  selectedChatScene?: { tab: ChatSceneTab; prompt: string };
  /** Chats that are followed although they are not open. */
  monitoredChatIds: number[];
  mediaWatermarkEnabled: boolean;
  /** The card in the corner of the start screen. */
  showCaseModal: boolean;
}

/** The service can switch experts off. */
export const selectHasExperts = ({ global: { agentConfig } }: { readonly global: GlobalState }): boolean =>
  Boolean(agentConfig?.enable_experts && agentConfig.enable_experts_desktop);

const initialState: GlobalState = {
  isMobile: false,
  isShare: false,
  lang: 'en',
  menuCollapsed: false,
  isMenuFoldedForStudio: false,
  inited: { sidebar: false },
  hasActiveModal: false,
  isAgentBusy: false,
  monitoredChatIds: [],
  mediaWatermarkEnabled: false,
  showCaseModal: false,
};

/** Whether downloads of generated media carry a watermark; they do while nobody knows better. */
export const fetchWaterMarkSetting = createAppThunk(
  'global/fetchWaterMarkSetting',
  'Failed to fetch the watermark setting',
  async () => {
    const answer = await userServiceApi.getWaterMarkSetting();
    return isAccepted(answer) ? (answer.water_mark_enabled ?? false) : true;
  },
);

const set = setFieldOf<GlobalState>();

function foldMenu(state: GlobalState): void {
  state.isMenuFoldedForStudio ||= !state.menuCollapsed;
  state.menuCollapsed = true;
}

function unfoldMenu(state: GlobalState): void {
  // In the narrow layout it would cover the chat.
  if (state.isMenuFoldedForStudio && !state.isMobile) state.menuCollapsed = false;
  state.isMenuFoldedForStudio = false;
}

export const globalSlice = createSlice({
  name: 'global',
  initialState,
  reducers: {
    setIsMobile: set('isMobile'),
    setMenuCollapsed(state, { payload }: PayloadAction<boolean>) {
      state.menuCollapsed = payload;
      state.isMenuFoldedForStudio = false;
    },
    setInited(state, { payload }: PayloadAction<Partial<GlobalState['inited']>>) {
      Object.assign(state.inited, payload);
    },
    setHasActiveModal: set('hasActiveModal'),
    setIsAgentBusy: set('isAgentBusy'),
    setAgentConfig: set('agentConfig'),
    setSelectedChatScene: set('selectedChatScene'),
    addMonitoredChatId(state, { payload: chatId }: PayloadAction<number>) {
      if (!state.monitoredChatIds.includes(chatId)) state.monitoredChatIds.push(chatId);
    },
    removeMonitoredChatId(state, { payload: chatId }: PayloadAction<number>) {
      state.monitoredChatIds = state.monitoredChatIds.filter((id) => id !== chatId);
    },
    setMediaWatermarkEnabled: set('mediaWatermarkEnabled'),
    setShowCaseModal: set('showCaseModal'),
  },
  extraReducers: (builder) => {
    builder
      .addCase(fetchWaterMarkSetting.pending, (state) => {
        state.mediaWatermarkEnabled = true;
      })
      .addCase(fetchWaterMarkSetting.fulfilled, (state, { payload }) => {
        state.mediaWatermarkEnabled = payload;
      })
      .addCase(studioActions.setStudioSelectedKey, (state, { payload: tab }) => {
        if (tab === StudioTab.browserView) foldMenu(state);
      })
      .addCase(studioActions.setHtmlViewer, foldMenu)
      .addCase(studioActions.closeStudio, unfoldMenu)
      .addCase(leaveTask, unfoldMenu);
  },
});
export const globalActions = globalSlice.actions;
