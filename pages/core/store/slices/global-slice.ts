import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { type ConnectedDomain, ChatType, StorageType } from '#contract/records/chat.ts';
import { DEFAULT_STUDIO_TABS, StudioTab } from '#pages/core/store/studio-tabs.ts';
import { SideBarKey } from '#pages/core/store/side-bar-key.ts';
import type { SearchItem } from '#contract/records/message.ts';
import { DomainConnectStatus } from '#contract/records/website-codes.ts';
import { isAccepted } from '../../api/agent-operation.ts';
import { userServiceApi } from '../../api/users.ts';
import { createAppThunk } from '../app-thunk.ts';
import type {
  ProjectSettingRequest,
  SettingsSection,
  SubAgentRequest,
  WebsiteSettingRequest,
} from '../dialog-requests.ts';
import { setFieldOf } from '../set-field.ts';
import type { GlobalState, HtmlViewerState, PreviewFile } from '../state.ts';

/** Percent of the content area. */
export const DEFAULT_STUDIO_WIDTH = 40;
const BROWSER_STUDIO_WIDTH = 60;
const FULL_STUDIO_WIDTH = 100;

export const initialGlobalState: GlobalState = {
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

  isStudioOpen: false,
  isMobileStudioZoom: false,
  studioTabs: [...DEFAULT_STUDIO_TABS[ChatType.Agent]],
  studioSelectedKey: StudioTab.default,
  layout: { studioContainerWidth: DEFAULT_STUDIO_WIDTH },
  htmlViewer: { autoplay: true },
  searcSourceList: [],
  deliverAssetsMatchedWebsiteIds: [],

  pptExportLoading: false,
  pptExportPdfLoading: false,
  pptSaveLoading: false,
  pptSavedWebsiteId: null,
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

function selectTab(state: GlobalState, tab: StudioTab): void {
  if (!state.studioTabs.includes(tab)) state.studioTabs.push(tab);
  state.studioSelectedKey = tab;
}

function openFullWidth(state: GlobalState, tab: StudioTab): void {
  selectTab(state, tab);
  state.isMobileStudioZoom = true;
  state.isStudioOpen = true;
}

/** What `updateProjectSettingModal` takes; an absent field keeps its value. */
type ProjectSettingUpdate = Partial<Pick<ProjectSettingRequest, 'visible' | 'instructions'>> &
  Pick<NonNullable<ProjectSettingRequest['backendConfig']>, 'sensitive_param' | 'supabase_config'>;

export const globalSlice = createSlice({
  name: 'global',
  initialState: initialGlobalState,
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

    setStudioOpen: set('isStudioOpen'),
    setIsMobileStudioZoom: set('isMobileStudioZoom'),
    setStudioTabs: set('studioTabs'),
    setStudioSelectedKey(state, { payload: tab }: PayloadAction<StudioTab>) {
      selectTab(state, tab);
      if (tab !== StudioTab.browserView) return;
      state.layout.studioContainerWidth = BROWSER_STUDIO_WIDTH;
      state.menuCollapsed = true;
    },
    resetStudioTabs(state, { payload }: PayloadAction<{ storageType?: StorageType } | undefined>) {
      const keepsFiles = payload?.storageType === StorageType.Nas && !state.isMobile;
      state.studioTabs = [StudioTab.default, keepsFiles ? StudioTab.files : StudioTab.workspace];
      state.studioSelectedKey = StudioTab.default;
    },
    setLayout(state, { payload }: PayloadAction<Partial<GlobalState['layout']>>) {
      Object.assign(state.layout, payload);
    },
    /** Without a file, or with half of one, its tab closes. */
    setPreviewFile(state, { payload: file }: PayloadAction<PreviewFile | undefined>) {
      state.isStudioOpen = true;
      if (file?.file_name && file.file_url) {
        state.previewFile = file;
        openFullWidth(state, StudioTab.file);
        return;
      }
      delete state.previewFile;
      state.studioTabs = state.studioTabs.filter((tab) => tab !== StudioTab.file);
      state.studioSelectedKey = state.studioTabs.at(-1);
    },
    setHtmlViewer(state, { payload }: PayloadAction<Pick<HtmlViewerState, 'msg_id' | 'idx'>>) {
      state.htmlViewer.msg_id = payload.msg_id;
      state.htmlViewer.idx = payload.idx;
      openFullWidth(state, StudioTab.htmlViewer);
      state.layout.studioContainerWidth = FULL_STUDIO_WIDTH;
      state.menuCollapsed = true;
    },
    setHtmlViewerOpen(state) {
      selectTab(state, StudioTab.htmlViewer);
      state.isStudioOpen = true;
    },
    disableHtmlViewerAutoplay(state) {
      state.htmlViewer.autoplay = false;
    },
    resetHtmlViewer(state) {
      state.htmlViewer = { autoplay: true };
    },
    setSearcSourceList(state, { payload }: PayloadAction<SearchItem[]>) {
      state.searcSourceList = payload;
      selectTab(state, StudioTab.searcSourceList);
      state.isStudioOpen = true;
    },
    setCodeHighlight: set('codeHighlight'),
    clearCodeHighlight(state) {
      delete state.codeHighlight;
    },
    setDeliverAssetsMatchedWebsites(state, { payload }: PayloadAction<number[]>) {
      state.deliverAssetsMatchedWebsiteIds = [...new Set([...state.deliverAssetsMatchedWebsiteIds, ...payload])];
    },
    resetStudio(state) {
      state.isStudioOpen = false;
      state.studioSelectedKey = StudioTab.default;
      state.studioTabs = [StudioTab.default, StudioTab.files];
      state.isMobileStudioZoom = false;
      state.htmlViewer = {};
      state.layout = { studioContainerWidth: DEFAULT_STUDIO_WIDTH };
      delete state.previewFile;
      delete state.projectSettingModal;
      delete state.editRevertModal;
      delete state.deleteConfirmModal;
      delete state.connectCustomDomainModal;
    },

    setPptExportLoading: set('pptExportLoading'),
    setPptExportPdfLoading: set('pptExportPdfLoading'),
    setPptSaveLoading: set('pptSaveLoading'),
    setPptSavedWebsiteId: set('pptSavedWebsiteId'),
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
      });
  },
});
export const globalActions = globalSlice.actions;
