import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { ConnectedDomain } from '#contract/records/chat.ts';
import { DomainConnectStatus } from '#contract/records/website-codes.ts';
import type { AgentConfig, ChatSceneTab } from '#contract/records/agent-config.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import { userServiceApi } from '../../api/users.ts';
import { createAppThunk } from '../app-thunk.ts';
import type {
  ProjectSettingRequest,
  SettingsSection,
  SubAgentRequest,
  WebsiteSettingRequest,
  DialogRequests,
} from '../dialog-requests.ts';
import { setFieldOf } from '../set-field.ts';
import { StudioTab, studioActions } from './studio-slice.ts';

export const SideBarKey = {
  NewTask: 'newTask',
  Gallery: 'gallery',
  Chat: 'chat',
  Search: 'search',
  Agents: 'agents',
} as const;
export type SideBarKey = (typeof SideBarKey)[keyof typeof SideBarKey];

/** The page's frame, and the request of every global dialog. */
export interface GlobalState extends DialogRequests {
  isMobile: boolean;
  isShare: boolean;
  lang: 'en' | 'zh';
  menuCollapsed: boolean;
  sideBarSelectedKey: SideBarKey;
  /** What has begun (`config`) or finished (`sidebar`) loading since the page started. */
  inited: { config: boolean; sidebar: boolean };
  searchModalVisible: boolean;
  hasActiveModal: boolean;
  isEditingMessage: boolean;
  isAgentBusy: boolean;
  needFlashTitle: boolean;
  agentConfig?: AgentConfig;
  tooltipHasShowed: Record<string, boolean>;
  selectedChatScene?: { tab: ChatSceneTab; prompt: string };
  /** Chats that are followed although they are not open. */
  monitoredChatIds: number[];
  input: { isCanStopReply: boolean };
  mediaWatermarkEnabled: boolean;
}

const initialState: GlobalState = {
  isMobile: false,
  isShare: false,
  lang: 'en',
  menuCollapsed: false,
  sideBarSelectedKey: SideBarKey.NewTask,
  inited: { config: false, sidebar: false },
  searchModalVisible: false,
  hasActiveModal: false,
  isEditingMessage: false,
  isAgentBusy: false,
  needFlashTitle: false,
  tooltipHasShowed: { expertsNewFeatureTip: false, watermark: false, remixConfirm: false, projectSetting: false },
  monitoredChatIds: [],
  input: { isCanStopReply: false },
  mediaWatermarkEnabled: false,

  downloadWatermarkModal: { visible: false, filePath: '' },
  showCaseListModal: false,
  showCaseModal: false,
  mcpModalVisible: false,
  mcpExtensionModalVisible: false,
  mcpCustomizeModalVisible: false,
  mcpManageModalVisible: false,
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

/** What `updateProjectSettingModal` takes; an absent field keeps its value. */
type ProjectSettingUpdate = Partial<Pick<ProjectSettingRequest, 'visible' | 'instructions'>> &
  Pick<NonNullable<ProjectSettingRequest['backendConfig']>, 'sensitive_param' | 'supabase_config'>;

export const globalSlice = createSlice({
  name: 'global',
  initialState,
  reducers: {
    setIsMobile: set('isMobile'),
    setMenuCollapsed: set('menuCollapsed'),
    setSideBarSelectedKey: set('sideBarSelectedKey'),
    setInited(state, { payload }: PayloadAction<Partial<GlobalState['inited']>>) {
      Object.assign(state.inited, payload);
    },
    setSearchModalVisible: set('searchModalVisible'),
    setHasActiveModal: set('hasActiveModal'),
    setIsEditingMessage: set('isEditingMessage'),
    setIsAgentBusy: set('isAgentBusy'),
    setNeedFlashTitle: set('needFlashTitle'),
    setAgentConfig: set('agentConfig'),
    setTooltipHasShowed(state, { payload }: PayloadAction<Record<string, boolean>>) {
      Object.assign(state.tooltipHasShowed, payload);
    },
    setSelectedChatScene: set('selectedChatScene'),
    addMonitoredChatId(state, { payload: chatId }: PayloadAction<number>) {
      if (!state.monitoredChatIds.includes(chatId)) state.monitoredChatIds.push(chatId);
    },
    removeMonitoredChatId(state, { payload: chatId }: PayloadAction<number>) {
      state.monitoredChatIds = state.monitoredChatIds.filter((id) => id !== chatId);
    },
    setIsCanStopReply(state, { payload }: PayloadAction<boolean>) {
      state.input.isCanStopReply = payload;
    },
    setMediaWatermarkEnabled: set('mediaWatermarkEnabled'),
    setDownloadWatermarkModal: set('downloadWatermarkModal'),

    openSettingsModal(state, { payload: type }: PayloadAction<SettingsSection>) {
      state.settingsModal = { visible: true, type };
    },
    closeSettingsModal(state) {
      delete state.settingsModal;
    },
    openDeleteConfirmModal: set('deleteConfirmModal'),
    closeDeleteConfirmModal(state) {
      delete state.deleteConfirmModal;
    },
    openConnectCustomDomainModal: set('connectCustomDomainModal'),
    closeConnectCustomDomainModal(state) {
      delete state.connectCustomDomainModal;
    },
    setWebsiteSettingModal(state, { payload }: PayloadAction<WebsiteSettingRequest | undefined>) {
      if (!payload) {
        delete state.websiteSettingModal;
        return;
      }
      const request = { ...state.websiteSettingModal, ...payload };
      if (request.website && !request.needPoll) {
        const domains = request.website.connect_domains?.filter(
          ({ status }) => status === DomainConnectStatus.Connected,
        );
        request.website = { ...request.website, connect_domains: domains };
      }
      state.websiteSettingModal = request;
    },
    addWebsiteSettingModalConnectDomain(state, { payload: domains }: PayloadAction<ConnectedDomain[]>) {
      const website = state.websiteSettingModal?.website;
      if (website) website.connect_domains = [...(website.connect_domains ?? []), ...domains];
    },
    setPublishToGalleryModal: set('publishToGalleryModal'),
    setRemixConfirmModal: set('remixConfirmModal'),
    setSupabaseModal: set('supabaseModal'),
    setEditRevertModal: set('editRevertModal'),
    setSecretModal: set('secretModal'),
    setNotificationModal: set('notificationModal'),
    setScheduleEditModal: set('scheduleEditModal'),
    openProjectSettingModal(state) {
      state.projectSettingModal = { ...state.projectSettingModal, visible: true };
    },
    updateProjectSettingModal(state, { payload }: PayloadAction<ProjectSettingUpdate>) {
      const request = (state.projectSettingModal ??= { visible: false });
      if (payload.visible !== undefined) request.visible = payload.visible;
      if (payload.instructions !== undefined) request.instructions = payload.instructions || undefined;
      const { sensitive_param, supabase_config } = payload;
      request.backendConfig = {
        ...request.backendConfig,
        ...(sensitive_param && { sensitive_param }),
        ...(supabase_config && { supabase_config }),
      };
    },
    closeProjectSettingModal(state, { payload }: PayloadAction<{ destroy?: boolean } | undefined>) {
      if (payload?.destroy) delete state.projectSettingModal;
      else if (state.projectSettingModal) state.projectSettingModal.visible = false;
    },
    openSubAgentModal(state, { payload }: PayloadAction<Omit<SubAgentRequest, 'visible'>>) {
      state.subAgentModal = { ...state.subAgentModal, ...payload, visible: true };
    },
    closeSubAgentModal(state) {
      delete state.subAgentModal;
    },
    setExpertDetailModal: set('expertDetailModal'),
    openExperienceExpertModal(state, { payload }: PayloadAction<{ expertId?: number }>) {
      const expertId = state.experienceExpertModal?.expertId || payload.expertId || 0;
      state.experienceExpertModal = { visible: true, expertId };
    },
    closeExperienceExpertModal(state) {
      delete state.experienceExpertModal;
    },
    setShowCaseListModal: set('showCaseListModal'),
    setShowCaseModal: set('showCaseModal'),
    setMcpModalVisible: set('mcpModalVisible'),
    setMcpExtensionModalVisible: set('mcpExtensionModalVisible'),
    setMcpCustomizeModalVisible: set('mcpCustomizeModalVisible'),
    setMcpManageModalVisible: set('mcpManageModalVisible'),
    setActionType: set('actionType'),
    setSelectedMcp: set('selectedMcp'),
  },
  extraReducers: (builder) => {
    builder
      .addCase(fetchWaterMarkSetting.pending, (state) => {
        state.mediaWatermarkEnabled = true;
      })
      .addCase(fetchWaterMarkSetting.fulfilled, (state, { payload }) => {
        state.mediaWatermarkEnabled = payload;
      })
      // The panel beside the chat needs the room.
      .addCase(studioActions.setStudioSelectedKey, (state, { payload: tab }) => {
        if (tab === StudioTab.browserView) state.menuCollapsed = true;
      })
      .addCase(studioActions.setHtmlViewer, (state) => {
        state.menuCollapsed = true;
      })
      .addCase(studioActions.resetStudio, (state) => {
        delete state.projectSettingModal;
        delete state.editRevertModal;
        delete state.deleteConfirmModal;
        delete state.connectCustomDomainModal;
      });
  },
});
export const globalActions = globalSlice.actions;
